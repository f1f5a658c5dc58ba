#pragma once
#include "engine/anim/Animator.h"
#include "engine/ui/Widgets.h"
#include "framework/core/BaseBehaviour.h"
#include "kinds/BoosterType.h"

namespace Bramblewick::Match3 {
class BoosterGraphicSettings;
class BoosterInventory;
}

namespace Bramblewick::Match3::View {

// Marks a kind that costs nothing just now.
class FreeBooster : public BaseBehaviour {
public:
    BoosterType type = BoosterType::None;
    void UpdateInfo();
    COMPONENT(FreeBooster, BaseBehaviour)
    REFLECT(type, boosterFree)
protected:
    void OnAwake() override;

private:
    Engine::Dependency<BoosterInventory> boosterInventory{this};
    Engine::Link<Engine::SceneObject> boosterFree{this};
};

// One place of the booster bar: a booster with its number, or a lock.
class BoosterButton : public BaseBehaviour {
public:
    Engine::Link<Engine::Button> button{this}, lockedButton{this};
    void Lock(bool lock);
    void Show(BoosterType type, int count, bool isFree);
    void SetSelected(bool selected);
    void SetHint(bool shown);  // the one that would win now
    void Refuse();             // it can do nothing there
    COMPONENT(BoosterButton, BaseBehaviour)
    REFLECT(button, lockedButton, image, count, add, glow, hint, free)
private:
    Engine::Dependency<BoosterGraphicSettings> graphics{this};
    Engine::Link<Engine::Image> image{this};
    Engine::Link<Engine::Text> count{this};
    Engine::Link<Engine::SceneObject> add{this};  // none is owned: it can be bought
    Engine::Link<Engine::SceneObject> glow{this}, hint{this};
    Engine::Link<FreeBooster> free{this};
};

}
