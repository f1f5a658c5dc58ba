#include "events/StoreroomController.h"
#include "economy/RewardHandler.h"
#include "economy/SagaModificator.h"
#include "events/StoreroomSettings.h"
#include "events/StoreroomWindow.h"
#include "framework/core/Tools.h"
#include "match3/boosters/BoosterInventory.h"
#include "match3/flow/IMatch3Controller.h"
#include "ui/FarmViewEvents.h"
#include "ui/SystemWindow.h"
#include "ui/UiManager.h"

namespace Bramblewick::Events {

void StoreroomController::OnInjected() {
    DataController::OnInjected();
    storage->IgnoreChangesOf(componentName());  // the boxes shut by themselves when the game has been closed in a level
}

void StoreroomController::PutRight(StoreroomState& state) {
    state.Streak = std::min(state.Streak, settings->MaxStreak());
}

void StoreroomController::Prepare() {
    if (std::exchange(isPrepared, true))
        return;
    match3->OnLevelStarted.Add(this, [this] {  // from its first move on it costs to close the game, as it does to leave
        if (match3->IsSagaLevel() && Streak())
            SetAtStake(!match3->IsLevelFree());
    });
    match3->OnLevelFreed.Add(this, [this] { SetAtStake(false); });
    match3->OnLevelWon.Add(this, [this](const Reward&) {
        if (!match3->IsSagaLevel())
            return;
        SetAtStake(false);
        SetStreak(Streak() + 1);
    });
    match3->OnLevelLose.Add(this, [this](bool lifeLost) {
        if (!match3->IsSagaLevel())
            return;
        SetAtStake(false);
        if (lifeLost)
            SetStreak(0);
    });
    match3->OnConfirmLose().Add(this, [this](Callback<> next, Callback<> cancel) {
        if (!match3->IsSagaLevel() || !Streak())
            return false;
        uiManager->ShowDialogWindow(
            match3->IsLevelFree() ? "StoreroomConfirmLoseInfinityWindow" : "StoreroomConfirmLoseWindow",
            {.OnSubmitCallback = std::move(next), .OnCancelCallback = std::move(cancel)}, TargetDialog::NEW);
        return true;
    });
    previousStreak = Streak();
    if (Data()->IsAtStake) {
        SetStreak(0);
        StartRoutine(TellWhyBoxesAreShut(false));
    }
    UpdateBoosters();
}

void StoreroomController::SetAtStake(bool value) {
    Data()->IsAtStake = value;
    Save();
}

// At home, as the climb does on its map: nobody has warned him. It is the event's end, or a level that was broken off.
Engine::Routine StoreroomController::TellWhyBoxesAreShut(bool isOver) {
    co_await Engine::Until{[this] { return Tools::IsFarmScene(world().scenes.ActiveScene()) && queue; }};
    auto tell = [this, isOver](Callback<> done) {
        if (isOver ? isPrepared : !Data()->IsAtStake)
            return done();  // the next one has begun meanwhile; or this one has ended, or a box is open again
        SetAtStake(false);  // a start that ends before tells nobody
        uiManager->ShowSystemWindow(
            {.Data = SystemWindow::Data{isOver ? "event_storeroom_over" : "event_storeroom_broken_off"},
                .OnCloseCallback = std::move(done)},
            TargetDialog::NEW);
    };
    queue->AddEvent(
        std::make_unique<Farm::ShowDialogWindowEvent>(Callback<Callback<>>{this, tell}, Farm::ShowOrder::Window));
}

bool StoreroomController::HasLevels() const { return !saga->IsEveryLevelWon(); }

void StoreroomController::ResetProgress() {
    if (Streak() && HasLevels())
        StartRoutine(TellWhyBoxesAreShut(true));
    match3->OnLevelStarted.Remove(this);
    match3->OnLevelFreed.Remove(this);
    match3->OnLevelWon.Remove(this);
    match3->OnLevelLose.Remove(this);
    match3->OnConfirmLose().Remove(this);
    isPrepared = false;
    previousStreak = 0;
    Reset();
    Save();
    boosters->ClearAutoApplyBoosters();
}

void StoreroomController::SetStreak(std::uint32_t value) {
    if (value > settings->MaxStreak())
        return;
    previousStreak = std::exchange(Data()->Streak, value);
    Save();
    UpdateBoosters();
}

void StoreroomController::UpdateBoosters() {
    boosters->ClearAutoApplyBoosters();
    for (auto type : settings->GetRewardBoosterTypes(Streak()))
        boosters->AddAutoApplyBooster(type);
}

// ---- its windows ----

void StoreroomController::Load(const std::string&, bool intro, Callback<> onLoaded) {
    if (!intro)
        return ShowWindow(std::move(onLoaded));
    auto isAccepted = std::make_shared<bool>(false);
    uiManager->ShowDialogWindow("StoreroomEnterWindow",
        {.OnCloseCallback = {this,
             [this, isAccepted, onLoaded] {  // also when the event has ended meanwhile
                 if (*isAccepted)
                     ShowWindow(onLoaded);
                 else
                     onLoaded();
             }},
            .OnSubmitCallback = {this,
                [this, isAccepted] {
                    *isAccepted = Data()->WasViewed = true;
                    Save();
                }}},
        TargetDialog::NEW);
}

void StoreroomController::ShowWindow(Callback<> onFinished) {
    uiManager->ShowDialogWindow("StoreroomWindow",
        {.Data = StoreroomWindow::Data{settings->rewardStages, previousStreak, Streak()},
            .OnCloseCallback = {this,
                [this, onFinished] {
                    previousStreak = Streak();
                    onFinished();
                }},
            .OnSubmitCallback = {this, [this] { saga->StartProceedLevel(true); }}},
        TargetDialog::NEW);
}

}
