#pragma once
#include "engine/anim/Animator.h"
#include "engine/ui/Widgets.h"
#include "framework/core/BaseBehaviour.h"
#include "kinds/BoosterType.h"

namespace Bramblewick {
class ScreenSpaceInterfaceDialog;
namespace Features {
class FeatureManager;
}
}

namespace Bramblewick::Match3 {

class AnimalBoosters;
class AnimalBoosterSettings;
class BoosterGraphicSettings;
class BoosterInventory;
class BoosterShop;
struct PlayedLevel;
struct Match3Level;

// One place in the choice of boosters.
class BoosterSlot : public BaseBehaviour {
public:
    enum class Look { Locked, Empty, Owned, Selected };
    void Show(Look look, const Engine::SpriteRef& picture, const std::string& text);  // text: the count, or until when
    Engine::Link<Engine::Button> button{this};
    Engine::Link<Engine::Animator> animator{this};
    Engine::Link<Engine::Image> image{this};
    COMPONENT(BoosterSlot, BaseBehaviour)
    REFLECT(button, animator, face, image, lockImage, lockText, count, addImage, checkImage, slotSprite, lockedSprite,
        selectedSprite)
private:
    using ObjectLink = Engine::Link<Engine::SceneObject>;
    Engine::Link<Engine::Image> face{this};
    ObjectLink lockImage{this}, addImage{this}, checkImage{this};
    Engine::Link<Engine::Text> count{this}, lockText{this};
    Engine::SpriteRef slotSprite, lockedSprite, selectedSprite;
};

// In the start window: the boosters that the started level offers to take along, and the animal that helps in it. What
// is chosen stands in the level alone; nothing is spent before the level begins.
class BoostersSectionBehaviour : public BaseBehaviour {
public:
    // False, and nothing is shown, when the level offers none.
    bool ShowBoosters();
    COMPONENT(BoostersSectionBehaviour, BaseBehaviour)
    REFLECT(boosterButtons, row, lockedPopup, animalBooster, animalBoosterEmptyIcon, animalBoosterBanner)
protected:
    void OnAwake() override;

private:
    std::vector<BoosterType>& Selected();
    const std::vector<BoosterType>& Offered() const;  // the first slots are theirs; the others are locked
    bool IsOwned(BoosterType type) const;
    void BoosterClick(std::size_t slot);
    void Toggle(BoosterType type);
    void UpdateSlots();
    void UpdateAnimalBooster();
    void ShowAnimalBoosterDialog();
    Engine::Routine ShowBirths();

    std::vector<Engine::Link<BoosterSlot>> boosterButtons;
    Engine::Link<ScreenSpaceInterfaceDialog> lockedPopup{this};
    Engine::Link<BoosterSlot> animalBooster{this};
    Engine::Link<Engine::LayoutGroup> row{this};
    float gap = -4, gapWithAnimal = -40;  // between the slots' rectangles, which are larger than what is seen
    Engine::SpriteRef animalBoosterEmptyIcon;
    Engine::Link<Engine::SceneObject> animalBoosterBanner{this};  // there are new ones
    std::shared_ptr<Match3Level> level;
    Engine::RoutineHandle births;

    Engine::Dependency<PlayedLevel> match3Controller{this};
    Engine::Dependency<BoosterShop> boosterShop{this};
    Engine::Dependency<BoosterInventory> boosterInventory{this};
    Engine::Dependency<BoosterGraphicSettings> settingsGraphic{this};
    Engine::Dependency<AnimalBoosters> animals{this};
    Engine::Dependency<AnimalBoosterSettings> animalSettings{this};
    Engine::Dependency<Features::FeatureManager> feature{this};
};

}
