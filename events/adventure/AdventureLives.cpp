#include "events/adventure/AdventureLives.h"
#include "economy/Wallet.h"
#include "engine/console/Console.h"
#include "events/adventure/AdventureSettings.h"
#include "match3/flow/IMatch3Controller.h"
#include "match3/flow/LevelWindows.h"
#include "match3/flow/LifeTimers.h"
#include "services/AnalyticsVocabulary.h"
#include "ui/UiManager.h"

namespace Bramblewick::Events {

std::unique_ptr<AdventureState> AdventureLives::CreateDefaultState() {
    return std::make_unique<AdventureState>(AdventureState{settings->defaultMaxLives, settings->defaultMaxLives, {}});
}

// Each missing life has a timer: a wild number would make them without end.
void AdventureLives::PutRight(AdventureState& state) {
    constexpr int most = 100;
    if (auto& all = state.maxLives; all && (*all < 1 || *all > most))
        all = settings->defaultMaxLives;
}

void AdventureLives::Init() {
    storage->IgnoreChangesOf(componentName());
    Engine::Console::Of(*this).Add(
        this, "RefillEventLives", "All lives of the adventure", [this] { RestoreAllLives(); });
    timers->Start();
    auto& running = Data()->livesTimers;
    std::erase(running, nullptr);
    for (auto& timer : running)
        timers->RestoreTimer(timer, [this] { FinishTimer(); });
    MatchTimers();
    match3->OnLevelStarted.Add(this, [this] { KeepLife(); });
    if (Data()->isLevelUntouched)  // the game was ended before the first move
        RestoreLife();
}

// ---- how many ----

int AdventureLives::MaxLives() const {
    return Data() ? std::max(Data()->maxLives.value_or(settings->defaultMaxLives), 0) : settings->defaultMaxLives;
}

void AdventureLives::SetMaxLives(int value) {
    Data()->maxLives = std::max(value, 0);
    MatchTimers();
    SetLives(Lives());
}

int AdventureLives::Lives() const {
    return Data() ? std::clamp(Data()->lives.value_or(MaxLives()), 0, MaxLives()) : MaxLives();
}

void AdventureLives::SetLives(int value) {
    Data()->lives = std::clamp(value, 0, MaxLives());
    Data()->maxLives = MaxLives();
    Save();
}

bool AdventureLives::TryLoseLife() {
    if (HasNoLives()) {
        ShowNoMoreLivesDialog({});
        return false;
    }
    oldLivesCount = Lives();
    Data()->isLevelUntouched = true;
    StartTimer();
    SetLives(oldLivesCount - 1);
    return true;
}

void AdventureLives::KeepLife() {
    if (std::exchange(Data()->isLevelUntouched, {}))
        Save();
}

void AdventureLives::RestoreLife() {
    KeepLife();
    if (AreLivesFull())
        return;
    StopTimer();
    oldLivesCount = Lives();
    SetLives(oldLivesCount + 1);
}

void AdventureLives::RestoreAllLives() {
    while (!Data()->livesTimers.empty())
        StopTimer();
    oldLivesCount = Lives();
    SetLives(MaxLives());
}

// ---- the windows ----

void AdventureLives::DialogBuyLife(Callback<> onAction) {
    if (AreLivesFull())
        return onAction();  // they came back meanwhile: nothing to pay for
    wallet->SpendDiamondsIfNotShowBank(settings->liveRestorePrice, Locations::AdventureEvent,
        {this,
            [this, onAction](bool isPaid) {
                if (!isPaid)
                    return;
                RestoreAllLives();
                onAction();
            }},
        true);
}

void AdventureLives::ShowNoMoreLivesDialog(Callback<> close) {
    uiManager->ShowDialogWindow("Match3NoLivesWindow",
        {.Data = Match3::NoLivesWindowData{.Price = settings->liveRestorePrice,
             .OnBuy = {this, [this](Callback<> done) { DialogBuyLife(std::move(done)); }},
             .IsAdventure = true},
            .CloseOnClick = true,
            .OnCloseCallback = std::move(close)},
        TargetDialog::NEW);
}

// ---- timers ----

std::shared_ptr<const Lodestar::TimerData> AdventureLives::TimerData() const {
    return Data() && !Data()->livesTimers.empty() ? Data()->livesTimers.front() : nullptr;
}

void AdventureLives::MatchTimers() {
    const auto missing = std::size_t(MaxLives() - Lives());
    while (Data()->livesTimers.size() > missing)
        StopTimer();
    while (Data()->livesTimers.size() < missing)
        StartTimer();
    Match3::LimitLifeTimers(Data()->livesTimers, settings->liveRestoreCooldown);
}

// The new one ends a whole period after the last.
void AdventureLives::StartTimer() {
    auto& running = Data()->livesTimers;
    auto length = std::chrono::seconds(settings->liveRestoreCooldown) * (running.empty() ? 1 : int(running.size()));
    if (!running.empty())
        length += std::chrono::floor<std::chrono::seconds>(running.front()->RemainingTimeSpan());
    running.push_back(timers->CreateTimer(length, [this] { FinishTimer(); }));
    Save();
}

void AdventureLives::FinishTimer() {
    auto& running = Data()->livesTimers;
    if (running.empty())
        return;
    timers->RemoveTimer(running.front());
    running.erase(running.begin());
    Match3::LimitLifeTimers(running, settings->liveRestoreCooldown);
    SetLives(Lives() + 1);
}

void AdventureLives::StopTimer() {
    auto& running = Data()->livesTimers;
    if (running.empty())
        return;
    timers->RemoveTimer(running.back());
    running.pop_back();
}

}
