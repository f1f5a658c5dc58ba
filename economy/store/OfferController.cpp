#include "economy/store/OfferController.h"
#include "economy/SagaModificator.h"
#include "economy/store/OfferWindow.h"
#include "engine/anim/Tween.h"
#include "engine/scene/SceneManager.h"
#include "framework/core/SceneLoader.h"
#include "framework/core/Tools.h"
#include "services/ActivityController.h"
#include "ui/FarmViewEvents.h"
#include "ui/UiManager.h"

namespace Bramblewick::Offers {

// Endless lives are nothing to who has won every level.
bool OfferController::IsUnlocked() const {
    return saga && saga->ProceedLevel() >= settings->UnlockLevel && !saga->IsEveryLevelWon();
}

void OfferController::Init() {
    storage->IgnoreChangesOf(componentName());
    bank->OnActivityChanged.Add(this, [this](Bank::Activity, Bank::Activity) { UpdateOffer(); });
    sessions->OnActivityChanged.Add(this, [this](Activity, Activity) { UpdateOffer(); });
    if (saga)
        saga->OnProceedLevelChanged.Add(this, [this](int) { UpdateOffer(); });
    timers->Start();
    if (!IsUnlocked())
        return;  // what is unlocked in this run opens by itself only in the next
    if (auto& offer = Data()->CurrentOffer; offer && offer->TimerData)
        timers->RestoreTimer(offer->TimerData, [this] { SetNewOffer(); });
    else
        SetNewOffer();
    sceneLoader->OnSceneLoaded.Add(this, [this](const std::string&) {
        // First the player sees his farm. Who plays on at once finds the offer when he is back.
        Engine::Tween::Wait(this, 2).OnComplete(this, [this] { Announce(); });
    });
}

void OfferController::UpdateOffer() {
    if (IsUnlocked() && !Data()->CurrentOffer)
        SetNewOffer();
}

void OfferController::SetNewOffer() {
    if (settings->offers.empty())
        return;
    auto& next = settings->offers.front();
    auto timer = timers->CreateTimer(std::chrono::hours(std::max(1, next.durationHours)), [this] { SetNewOffer(); });
    Data()->CurrentOffer = {next.key, timer};
    Save();
    OnOfferUpdated();
}

void OfferController::Announce() {
    if (wasShown || !Tools::IsFarmScene(world().scenes.ActiveScene()) || !HasOffer() || !queue)
        return;
    Callback<Callback<>> show{this,
        [this](Callback<> done) { wasShown ? done() : ShowOffer(std::move(done)); }};  // he may have found it himself
    queue->Announce(std::make_unique<Farm::ShowDialogWindowEvent>(std::move(show), Farm::ShowOrder::Window));
}

void OfferController::ShowOffer(Callback<> onClose) {
    if (!HasOffer())
        return onClose();
    auto& current = *Data()->CurrentOffer;
    auto offer = std::ranges::find(settings->offers, current.Key, &OffersSettings::Offer::key);
    if (offer == settings->offers.end())
        return onClose();  // it is no longer made
    wasShown = true;
    uiManager->ShowDialogWindow("OfferWindow",
        {.Data = OfferWindow::Data{offer->content, current.TimerData}, .OnCloseCallback = std::move(onClose)},
        TargetDialog::NEW);
}

}
