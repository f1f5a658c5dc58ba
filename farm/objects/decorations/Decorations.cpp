#include "farm/objects/decorations/Decorations.h"
#include "sound/AudioManager.h"
#include "ui/SystemWindow.h"
#include "ui/UiManager.h"

namespace Bramblewick::Farm::MapObjects::Decorations {

void Butterflies::ButterflySpot::SubscribeToEvents() {
    BaseBehaviour::SubscribeToEvents();
    areas->OnAreaUnlocked.Add(this, [this](const std::string&) { UpdateButterfly(); });
    loader->onFarmLoaded.Add(this, [this] { UpdateButterfly(); });
}

void Butterflies::ButterflySpot::UnsubscribeFromEvents() {
    areas->OnAreaUnlocked.Remove(this);
    loader->onFarmLoaded.Remove(this);
    BaseBehaviour::UnsubscribeFromEvents();
}

void Butterflies::ButterflySpot::UpdateButterfly() {
    const bool isOpen = areas->IsAreaUnlocked(area);
    butterfly->object().SetActive(isOpen);
    if (isOpen)
        butterfly->Show();
}

void GiantTurtleBehaviour::OnStateEntered(int) {
    StopRoutine(next);
    next = DoAfterDelay(world().random.Range(3.0f, 15.0f), [this] { Move(); });
}
void GiantTurtleBehaviour::OnTap(Engine::PointerEvent&) { Move(); }
void GiantTurtleBehaviour::Move() { animator->Play("GiantTurtle_Action", 0, 0.0f); }

void GuestBehaviour::OnTap(Engine::PointerEvent&) {
    animator->Play("Hop", 0, 0.0f);
    audio->PlaySound("animal_selected");
}

void ShipBehaviour::OnTap(Engine::PointerEvent&) {
    uiManager->ShowSystemWindow({.Data = SystemWindow::Data{.type = "complete_farm"}}, TargetDialog::NEW);
}

}
