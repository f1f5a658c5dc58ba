#pragma once
#include "framework/core/CrashPolicy.h"
#include "framework/link/MiniEvents.h"
#include "framework/link/Time.h"
#include "match3/flow/TestRoad.h"

namespace Bramblewick::Events {

// For tests: a server that answers at once, with a clock and a schedule of its own. It outlives a game that is killed.
struct TestSchedule : Lodestar::Time, MiniEventsInfo, ConnectionState {
    mutable DateTime now = DateTime::Parse("2026-12-18T10:00:00");
    TimeSpan tick{};  // how far the clock moves each time it is read
    std::optional<std::vector<MiniEvent>> current{std::in_place};
    std::optional<MiniEvent> next;
    bool isOnline = true;

    DateTime ServerNow() const override { return now = now + tick; }
    DateTime ClientNow() const override { return now; }
    std::int64_t Timestamp() const override { return now.Unix(); }
    const std::optional<std::vector<MiniEvent>>& Current() const override { return current; }
    const std::optional<MiniEvent>& Next() const override { return next; }
    void UpdateEvents() override {
        if (isOnline)
            eventsUpdated();
    }
    bool HasConnection() const override { return isOnline; }

    MiniEvent Event(std::uint64_t id, const char* name, double hours, const char* skin = "Default") const {
        auto start = std::uint64_t(now.Unix());
        return {id, name, skin, 1, start, start + std::uint64_t(hours * 3600)};
    }
    void MockInto(Lodestar::Core& core) {
        CorrectTime.Clear();
        eventsUpdated.Clear();
        core.Mock<Lodestar::Time>(*this);
        core.Mock<MiniEventsInfo>(*this);
        core.Mock<ConnectionState>(*this);
    }
};

// A player for whom the events have opened, with their content.
struct EventRoad : TestRoad {
    EventRoad(
        TestSchedule& schedule, const std::string& folder,
        const std::function<void(Lodestar::Core&)>& more = [](auto&) {})
        : TestRoad(folder, [&](Lodestar::Core& core) {
              schedule.MockInto(core);
              more(core);
              OpenContent(18);
          }) {}

    void KnowLessons() {  // of the scene that has just come
        if (auto* lesson = world.scenes.FindComponent<TutorialCover>(); lesson && lesson->IsShowing())
            SkipLessons(*world.scenes.Roots().front());
    }
    // What else comes by itself is closed.
    WindowBehaviour& ComesByItself(const char* name) {
        Until(name, [&] {
            KnowLessons();
            for (auto* other : {"DailyBonusCalendarWindow", "OfferWindow", "PiggyBankWindow", "PiggyBankAboutWindow"})
                if (auto* window = Window(other))
                    window->Cancel();
            return Window(name);
        });
        return *Window(name);
    }
    void Rest() {  // until nothing more comes
        for (double quiet = 0; quiet < 4; quiet += 0.5) {
            KnowLessons();
            for (auto& root : world.scenes.Roots())
                for (auto* window : root->GetComponentsInChildren<WindowBehaviour>())
                    if (window->IsActive() && !window->IsBusy()) {
                        window->Cancel();
                        quiet = 0;
                    }
            Pass(0.5);
        }
    }
};

}
