#pragma once
#include "engine/anim/Animator.h"
#include "engine/render/Renderer.h"
#include "farm/figures/Figure.h"
#include "framework/core/BaseBehaviour.h"

namespace Bramblewick::Events {

// The number of one level on the map.
class LevelPointerBehaviour : public BaseBehaviour {
public:
    std::int32_t index = 1;
    void SetIndex(int value);
    void SetEnabled(bool enabled) { root->SetActive(enabled); }
    void SetNext(int level);  // looks as won, as the next one, or as one still to come
    void ShowWithPopup(float delay);
    COMPONENT(LevelPointerBehaviour, BaseBehaviour)
    REFLECT(index, root, text, glow)
protected:
    void OnAwake() override;

private:
    Engine::Link<Engine::SceneObject> root{this};  // what is switched on and off
    Engine::Link<Engine::TextRenderer> text{this};
    Engine::Link<Engine::SceneObject> glow{this};  // behind the next one
    Engine::Child<Engine::Animator> animator{this};
    Engine::Child<Farm::Figure> figure{this};
};

// The pointers of each stage, in the order of the levels. None is seen before one of these is called.
class LevelPointerProviderBehaviour : public BaseBehaviour {
public:
    struct Stage {
        std::vector<LevelPointerBehaviour*> Pointers;
        Engine::Animator* Steps = nullptr;  // paw prints that lead into it, if any
    };
    // Up to the stage of this level. When that has just been reached, only the level itself: the others follow with
    // ShowStageWithAnim.
    void ShowPointers(int level, bool isNewStage = false);
    void ShowStage(int stage);                          // and all before it
    void ShowStageWithAnim(int stage, float duration);  // one after the other; a stage that isn't there: nothing
    const std::vector<Stage>& Stages() const { return stages; }
    COMPONENT(LevelPointerProviderBehaviour, BaseBehaviour)
protected:
    void OnAwake() override;

private:
    std::vector<Stage> stages;  // one for each child
};

}
