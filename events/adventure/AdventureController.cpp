#include "events/adventure/AdventureController.h"
#include "engine/scene/SceneManager.h"
#include "events/adventure/AdventureProgress.h"
#include "events/adventure/AdventureRewardController.h"
#include "events/adventure/AdventureSettings.h"
#include "framework/core/Log.h"
#include "match3/flow/IMatch3Controller.h"
#include "triggers/TriggerSystem.h"
#include "ui/UiManager.h"

namespace Bramblewick::Events {

void AdventureController::OnInjected() {
    match3->OnConfirmLose().Add(this, [this](Callback<> next, Callback<> cancel) {
        if (match3->IsSagaLevel() || progress->IsCheckpoint())
            return false;  // nothing hangs on it
        uiManager->ShowDialogWindow("AdventureProgressRollbackWindow",
            {.OnSubmitCallback = std::move(next), .OnCancelCallback = std::move(cancel)}, TargetDialog::NEW);
        return true;
    });
}

bool AdventureController::IsWon() const { return progress->IsEventFinished(); }

// ---- the way in ----

void AdventureController::Load(const std::string& adventureSkin, bool, Callback<> onLoaded) {
    skin = adventureSkin;
    Enter(std::move(onLoaded));
}

void AdventureController::Transfer() {
    Log::Info("Transfer snowAdventure");
    Enter({});
}

void AdventureController::Enter(Callback<> onLoaded) {
    if (player->InEvent())
        return LoadScene(std::move(onLoaded));
    auto isAccepted = std::make_shared<bool>(false);
    uiManager->ShowDialogWindow("GoToAdventureWindow",
        {.OnCloseCallback = {this,
             [this, isAccepted, onLoaded] {  // also when the event has ended meanwhile
                 if (!*isAccepted)
                     return onLoaded();
                 triggers->SetBoolParameter(Triggers::TriggerBoolParameters::is_in_farm, false);
                 LoadScene(onLoaded);
             }},
            .OnSubmitCallback = {this, [isAccepted] { *isAccepted = true; }}},
        TargetDialog::CURRENT);
}

void AdventureController::LoadScene(Callback<> onLoaded) {
    if (going && !going->Done())
        return onLoaded();  // he is on his way already
    going = StartRoutine(LoadWhenFree(std::move(onLoaded)));
}

Engine::Routine AdventureController::LoadWhenFree(Callback<> onLoaded) {
    co_await Engine::Until{[this] { return !sceneLoader->IsAnySceneLoadingRightNow(); }};
    sceneLoader->LoadScene("AdventureEvent", {this, [this, onLoaded](const std::string&) {
                                                  Activate();
                                                  onLoaded();
                                              }});
}

// ---- there ----

AdventureView* AdventureController::View() const { return world().scenes.FindComponent<AdventureView>(); }

void AdventureController::Activate() {
    auto id = settings->FindSkin(skin);
    player->SetAdventureEventSkin(Engine::ToText(id));
    auto map = settings->GetEventSkinName(id);  // without one the scene has its own
    if (auto* source = map.empty() ? nullptr : world().scenes.FindTemplate(map))
        world().scenes.Instantiate(*source);
    auto change = progress->TakeChange();
    auto paid = rewards->PayPendingReward();
    change.diamonds = paid.diamonds;
    change.hasGift = !paid.gifts.empty();
    auto* view = View();
    if (!view)
        return Log::Error("The scene of the adventure has no map");
    view->ActivateView();
    view->ShowProgress(change);
    if (!paid.gifts.empty())
        view->ShowStageReward(paid.gifts);
}

void AdventureController::ResetProgress() {
    rewards->PayPendingReward();
    progress->ResetProgress();
}

}
