#include "farm/objects/animals/AnimalAnimatorHandler.h"
#include "engine/scene/SceneManager.h"
#include "farm/objects/animals/FarmAnimalView.h"
#include "framework/core/Tools.h"
#include "ui/elements/EffectPlayers.h"

namespace Bramblewick::Farm::Animals {

void AnimalAnimatorHandler::OnAwake() {
    BuildUp();
    objectCreator = GetComponent<AnimationObjectCreator>();
}

bool AnimalAnimatorHandler::IsShown() const { return objectCreator && objectCreator->CurrentObject(); }
void AnimalAnimatorHandler::Remove() { objectCreator->DeleteObject(); }

void AnimalAnimatorHandler::OnStateEntered(int nameHash) {
    if (!objectCreator || nameHash != NameHash(stateName))
        return;
    isFinished = false;
    if (IsShown())  // it was still on its way out
        Remove();
    objectCreator->CreateObject();
    // The thing is seen as the animal is.
    if (auto* view = object().GetComponentInParent<MapObjects::Animals::FarmAnimalView>())
        view->CheckSpawnFading();
}

void AnimalAnimatorHandler::OnStateFinished(int nameHash) {
    if (!IsShown())
        return;
    if (nameHash == NameHash(stateName))
        isFinished = true;
    else if (nameHash == NameHash(objectHideStateName))
        Remove();
}

void AnimalAnimatorHandler::OnStateExited(int nameHash) {
    if (!IsShown() || nameHash != NameHash(stateName))
        return;
    if (isFinished || !objectCreator->CurrentObjectAnimator())
        Remove();
    else
        objectCreator->CurrentObjectAnimator()->SetTrigger("Hide");
}

void PigAnimatorHandler::OnStateExited(int nameHash) {
    if (IsShown() && nameHash == NameHash(objectShowStateName))
        Remove();
}

void AnimalAnimatorHandler::OnAnimalFadingIn(bool) { SetLayer("Default"); }
void AnimalAnimatorHandler::OnAnimalFadingOut(bool) { SetLayer("InvisibleByCamera"); }
void AnimalAnimatorHandler::SetLayer(const char* layer) {
    if (!IsShown())
        return;
    auto& layers = world().scenes.layers;
    auto known = layers.find(layer);
    Tools::SetLayerRecursively(*objectCreator->CurrentObject(), known == layers.end() ? 0 : known->second);
}

}
