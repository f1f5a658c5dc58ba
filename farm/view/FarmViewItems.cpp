#include "farm/view/FarmViewItems.h"
#include "engine/anim/Tween.h"
#include "farm/objects/animals/DogAnimalView.h"
#include "farm/objects/buildings/BuildingGraphics.h"
#include "farm/objects/buildings/BuildingView.h"
#include "farm/world/FarmViewHandlers.h"
#include "farm/world/terrain/CameraController.h"
#include "ui/rewards/FlyingInterfaceItemObject.h"
#include "ui/rewards/IObjectRewardProvider.h"

namespace Bramblewick::Farm {

Routine ActivateAnimalIndicatorsEvent::Perform() {
    if (indicators)
        indicators->SetAnimalPopupsEnabled(true);
    co_await NextFrame{};
}

Routine ActivateUpgradeBuildingsIndicatorsEvent::Perform() {
    buildings->CheckUpgradeBuildings();
    co_await NextFrame{};
}

CenterOnUpgradableBuildingEvent::CenterOnUpgradableBuildingEvent(MapObjects::Buildings::BuildingView& b)
    : building(&b) {
    Priority = ShowOrder::Window;
}

Routine CenterOnUpgradableBuildingEvent::Perform() {
    if (!building || !building->Graphics())
        co_return;
    camera->CenterCamera(building->Graphics()->CenteringPoint(), {}, true, 1);
    co_await Seconds{1};
}

Routine ShowDogHouseBubbleEvent::Perform() {
    if (auto* dog = animals->GetAnimalByType(Info::AnimalType::Dog_Big))
        if (auto* view = dog->object().GetComponent<MapObjects::Animals::DogAnimalView>())
            view->ShowIconBubble(icon, bubblePriority);
    co_await Seconds{1};
}

ShowNewFlyingObject::ShowNewFlyingObject(
    FlyingObject what, Engine::SceneObject& to, Engine::SceneObject& from, Callback<> complete)
    : flying(std::move(what)), target(&to), root(&from), onComplete(std::move(complete)) {}

ShowNewFlyingObject::ShowNewFlyingObject(
    FlyingObject what, ItemType type, Engine::SceneObject& from, Callback<> complete)
    : flying(std::move(what)), root(&from), itemType(type), onComplete(std::move(complete)) {}

Routine ShowNewFlyingObject::Perform() {
    auto* source = world().scenes.FindTemplate(flying.sceneObject);
    auto* copy = source && root ? world().scenes.Instantiate(*source, root.get()) : nullptr;
    if (auto* item = copy ? copy->GetComponent<FlyingInterfaceItemObject>() : nullptr) {
        const Vec3 scale = copy->localScale();
        copy->SetLocalScale(scale * flying.startScale);
        auto growing = Engine::Tween::ScaleTo(*copy, scale * flying.finalScale, flying.scaleTime);
        co_await growing.Finished();
        Callback<> arrived{this, [this] { eventIsFinished = true; }};
        if (target)
            provider->TryFlyObject(*item, *target, {.flyThisObject = true, .onComplete = arrived});
        else
            provider->TryFlyObject(*item, itemType, nullptr, {.flyThisObject = true, .onComplete = arrived});
        co_await Until{[this] { return eventIsFinished; }};
    }
    onComplete();
}

}
