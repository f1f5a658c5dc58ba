#pragma once
#include "engine/ui/Widgets.h"
#include "farm/view/ui/AnimalCollectionSettings.h"
#include "farm/view/ui/FullyUpgradedNotice.h"
#include "farm/world/FarmHandlers.h"
#include "framework/core/BaseBehaviour.h"
#include "framework/core/Reference.h"

namespace Bramblewick {
class UiManager;
}
namespace Bramblewick::Farm {
class FarmViewEventQueue;
}

namespace Bramblewick::Farm::AnimalCollection {

// The book of grown animals: knows which of them the player hasn't seen in it yet.
class AnimalCollectionController : public Object, public FullyUpgradedNotice {
public:
    using AnimalType = Info::AnimalType;
    void OnInjected() override;
    bool IsEnabled() const;
    void ShowWindow(Callback<> onClose = {});
    void NotifyAnimalFullyUpgraded() override;  // the book opens by itself when its turn has come
    std::vector<AnimalType> GetFullyUpgradedAnimals() const;

private:
    std::vector<AnimalType> unseenAnimalTypes, seenAnimalTypes;
    FarmId farm = FarmId::None;  // whose animals these are
    bool isAwaited = false;      // an animal has grown up since it was last open
    Dependency<UiManager> uiManager{this};
    Dependency<FeatureManager> featureManager{this};
    Dependency<FarmControllerAnimalHandler> animalController{this, "MyFarm"};
    Dependency<GeneralFarmInfo> generalInfo{this, "MyFarm"};
    Dependency<MyFarmLoader> loader{this, "MyFarm"};
    Reference<FarmViewEventQueue> eventQueue{this};
    Reference<AnimalCollectionSettings> settings{this};
};

// Opens the book at any time; away until there is one.
class AnimalCollectionButton : public BaseBehaviour {
public:
    COMPONENT(AnimalCollectionButton, BaseBehaviour)
protected:
    void OnStart() override;

private:
    Dependency<AnimalCollectionController> controller{this};
    Engine::Self<Engine::Button> button{this};
};

}
