#pragma once
#include "engine/anim/Animator.h"
#include "engine/anim/Easing.h"
#include "engine/anim/Path.h"
#include "engine/ui/Widgets.h"
#include "framework/core/BaseBehaviour.h"

namespace Bramblewick {

struct RewardIconData {
    Engine::SpriteRef sprite;
    Engine::Ptr<Engine::SceneObject> target;  // where it flies in the end
    std::string message;
};

// An icon with a word beside it that flies in and, later, out to where it belongs.
class RewardIcon {
public:
    virtual void SetData(const RewardIconData& data) = 0;
    virtual void SetParent(Engine::SceneObject& parent) = 0;                                   // it stays in its place
    virtual void Fly(std::vector<Engine::Vec3> points, float seconds, Engine::Ease ease) = 0;  // below its parent
    virtual void FlyOut(Engine::SceneObject* target) = 0;  // none: off the screen; it is gone afterwards
    virtual void Destroy() = 0;
    virtual Engine::SceneObject* Target() const = 0;
    virtual void SetTarget(Engine::SceneObject* target) = 0;

protected:
    ~RewardIcon() = default;
};

class RewardIconBehaviour : public BaseBehaviour, public RewardIcon {
public:
    void SetData(const RewardIconData& data) override;
    void SetParent(Engine::SceneObject& parent) override { object().SetParent(&parent, true); }
    void Fly(std::vector<Engine::Vec3> points, float seconds, Engine::Ease ease) override;
    void FlyOut(Engine::SceneObject* target) override;
    void Destroy() override { object().Destroy(); }
    Engine::SceneObject* Target() const override { return target.get(); }
    void SetTarget(Engine::SceneObject* value) override { target = value; }
    COMPONENT(RewardIconBehaviour, BaseBehaviour, RewardIcon)
protected:
    void OnAwake() override;

private:
    Engine::Child<Engine::Image> icon{this};
    Engine::Child<Engine::Text> indicator{this};
    Engine::Child<Engine::Animator> animator{this};
    Engine::Ptr<Engine::SceneObject> target;
};

}
