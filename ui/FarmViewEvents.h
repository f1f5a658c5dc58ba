#pragma once
#include "framework/core/Callback.h"
#include "ui/FarmViewEventQueue.h"

// Ready things for the queue of what is shown at home. `show` begins one and gets a callback for its end:
//     auto show = [this](Callback<> done) {
//         uiManager->ShowDialogWindow("DailyBonusCalendarWindow", {.OnCloseCallback = done}, TargetDialog::NEW);
//     };
//     queue->AddEvent(std::make_unique<ShowDialogWindowEvent>(Callback<Callback<>>{this, show},
//     ShowOrder::Calendar, 2.0f));
// When the receiver of `show` has ended meanwhile, the thing is passed over.
namespace Bramblewick::Farm {

class WaitingEvent : public AbstractFarmViewEvent {
public:
    WaitingEvent(Callback<Callback<>> show, std::int32_t priority, float delay = 0, Callback<> onFinish = {});
    Engine::Routine Perform() override;

private:
    Callback<Callback<>> show;
    Callback<> onFinish;
    bool eventIsFinished = false;
};

class ShowDialogWindowEvent : public WaitingEvent {
public:
    using WaitingEvent::WaitingEvent;
    bool OpensWindow() const override { return true; }
};

class ShowNarrativePhraseEvent : public WaitingEvent {
public:
    explicit ShowNarrativePhraseEvent(Callback<Callback<>> showPhrase, float delay = 0, Callback<> onFinish = {})
        : WaitingEvent(std::move(showPhrase), ShowOrder::Story, delay, std::move(onFinish)) {}
    bool OpensWindow() const override { return true; }  // nobody talks over one
};

// Something short that nobody waits for.
class CustomActionEvent : public AbstractFarmViewEvent {
public:
    CustomActionEvent(Callback<> action, std::int32_t priority);
    Engine::Routine Perform() override;

private:
    Callback<> action;
};

}
