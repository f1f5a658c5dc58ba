#pragma once
#include "engine/anim/Animator.h"
#include "engine/anim/Tween.h"
#include "engine/render/Renderer.h"
#include "farm/world/Point.h"
#include "framework/core/BaseBehaviour.h"
#include "framework/core/Callback.h"

namespace Bramblewick::Farm {

// Which animal cells a building covers, four to a building cell along each side, from its lowest corner.
struct AnimalGridMask {
    std::vector<Point> lockedPoints;  // as written, and all of the rectangles
    std::vector<IntRect> lockedRects;
    REFLECT(lockedPoints, lockedRects)
};

namespace MapObjects::Buildings {

// The model of a building in one of its skins, with what others want to know of it: what it covers, where the camera
// aims, where rewards come from. Its animator has the states Tap, EvolutionIn and EvolutionOut; without one nothing is
// played, and whoever waits goes on at once.
class BuildingGraphics : public BaseBehaviour, public Engine::StateReporter::IStateExitHandler {
public:
    struct OutlineInfo {
        Engine::Link<Engine::Renderer> renderer;
        float outlineWidth = 0.08f;
        REFLECT(renderer, outlineWidth)
    };

    virtual void Activate(float zoomFactor);
    // onComplete: at the end of the reaction. Neither is called when it can't react now.
    virtual void PlayClickReaction(Callback<> onComplete, Callback<> onStart);
    void PlayEvolutionInAnimation(Callback<> onComplete, Callback<> onStart);
    void PlayEvolutionOutAnimation(Callback<> onComplete);
    void PlayHammerAnimation(Callback<> onComplete);
    void OnStateExited(int nameHash) override;

    void ShowTapFx(Engine::SceneObject& at);
    void ShowUnlockFx() { ShowFx(unlockFx.get()); }
    void HideUnlockFx() { HideFx(unlockFx.get()); }
    void ShowUpgradeFx() { ShowFx(upgradeFx.get()); }
    void HideUpgradeFx() { HideFx(upgradeFx.get()); }
    void SetScarecrowActive(bool active);
    void SetBillboardActive(bool active);
    bool IsBillboardActive() const { return billboard && billboard->ActiveSelf(); }
    void ActivateZoomOutline();
    void DeactivateZoomOutline();

    // ---- places in the world; one that the template doesn't have is another, or the model's own ----
    Engine::Vec3 ZoomPosition() const { return PlaceOf({&zoomPoint, &rewardSpawnPoint}); }
    Engine::SceneObject& CenteringObject() const { return centeringObject ? *centeringObject : object(); }
    Engine::Vec3 CenteringObjectPoint() const { return CenteringObject().WorldPosition(); }
    Engine::SceneObject& CenteringPointObject() const { return centeringPoint ? *centeringPoint : object(); }
    Engine::Vec3 CenteringPoint() const { return CenteringPointObject().WorldPosition(); }
    Engine::Vec3 CenteringScarecrowPoint() const { return scarecrow->WorldPosition(); }  // throws without one
    Engine::Vec3 RewardSpawnPoint() const { return PlaceOf({&rewardSpawnPoint}); }
    Engine::Vec3 ToolboxStartPoint() const { return PlaceOf({&toolboxStartPoint, &rewardSpawnPoint}); }
    Engine::Vec3 ToolboxFinishPoint() const { return PlaceOf({&toolboxFinishPoint, &centeringObject}); }

    const AnimalGridMask& GridMask() const { return gridMask; }
    Engine::Animator* Animator() const { return GetComponent<Engine::Animator>(); }
    float ZoomFactor() const { return zoomFactor; }
    bool ClickReactionActive = true;

    COMPONENT(BuildingGraphics, BaseBehaviour, Engine::StateReporter::IStateExitHandler)
    REFLECT(outlineInfo, gridMask, centeringPoint, rewardSpawnPoint, zoomPoint, toolboxStartPoint, toolboxFinishPoint,
        centeringObject, scarecrow, billboard, unlockFx, upgradeFx, tapFx, hammerPoint, hammerTemplate)
protected:
    void OnAwake() override;
    void OnDisable() override;

private:
    using ObjectLink = Engine::Link<Engine::SceneObject>;
    Engine::Vec3 PlaceOf(std::initializer_list<const ObjectLink*> choices) const;
    void ShowFx(Engine::SceneObject* fx);
    static void HideFx(Engine::SceneObject* fx);
    void Play(Engine::NameHash state, Callback<>& waiting, Callback<> onComplete);
    void FadeOutline(bool shown);

    std::vector<OutlineInfo> outlineInfo;
    AnimalGridMask gridMask;
    ObjectLink centeringPoint{this}, rewardSpawnPoint{this}, zoomPoint{this}, toolboxStartPoint{this},
        toolboxFinishPoint{this}, centeringObject{this}, scarecrow{this}, billboard{this}, unlockFx{this},
        upgradeFx{this}, hammerPoint{this};
    std::string tapFx, hammerTemplate;  // templates; a clone of tapFx removes itself
    Callback<> clickFinished, evolutionInFinished, evolutionOutFinished;
    std::vector<Engine::Tween> outlines;
    bool canBeClicked = true;
    float zoomFactor = 0;
};

}
}
