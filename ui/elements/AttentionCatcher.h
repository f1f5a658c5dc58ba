#pragma once
#include "engine/anim/Animator.h"
#include "engine/anim/Tween.h"
#include "engine/ui/Widgets.h"
#include "framework/core/BaseBehaviour.h"
#include "framework/core/TypeReference.h"

// Small movements that draw the eye to a button. Which one it is the button's template decides.
namespace Bramblewick {

struct AttentionCatcher {
    virtual bool IsOn() const = 0;
    virtual void TurnOn() = 0;
    virtual void TurnOff() = 0;
    virtual void PlayAnimation() = 0;  // once

protected:
    ~AttentionCatcher() = default;
};

// Switches a parameter of an animator.
class AnimatorAttention : public BaseBehaviour, public AttentionCatcher {
public:
    bool IsOn() const override { return animator->GetBool(paramHash); }
    void TurnOn() override;
    void TurnOff() override;
    void PlayAnimation() override {}
    COMPONENT(AnimatorAttention, BaseBehaviour, AttentionCatcher)
    REFLECT(animator, delayBefore, paramHash)
private:
    Engine::Link<Engine::Animator> animator{this};
    float delayBefore = 0;  // seconds
    AnimatorHash paramHash;
    Engine::RoutineHandle routine;  // from TurnOn to TurnOff
};

// The play button: shows one after the other what can be won, in the states "CatchAttention",
// "LevelBarBackAttention" and "Idle" of its animator.
class Match3ButtonAttention : public BaseBehaviour, public AttentionCatcher {
public:
    void Init(std::vector<std::string> sprites);  // and begins, without the opening flourish
    bool IsAvailable() const { return !rewardSprites.empty(); }
    bool IsOn() const override { return isOn; }
    void Turn(bool on);
    void TurnOn() override { Turn(true); }
    void TurnOff() override { Turn(false); }
    void PlayAnimation() override { Play(true); }
    void PlayTutorialAnim();
    COMPONENT(Match3ButtonAttention, BaseBehaviour, AttentionCatcher)
    REFLECT(rewardObj, rewardImage, timeBetweenAnimations)
protected:
    void OnAwake() override { rewardObj->SetActive(false); }

private:
    void Play(bool flourish);
    void Stop();
    Engine::Routine Loop(bool flourish);
    Engine::Routine Tutorial();
    Engine::Routine PlayState(std::string state);  // to its end
    void ShowReward(const std::string& sprite);

    Engine::Link<Engine::SceneObject> rewardObj{this};
    Engine::Link<Engine::Image> rewardImage{this};
    float timeBetweenAnimations = 3;  // seconds
    Engine::Self<Engine::Animator> animator{this};
    std::vector<std::string> rewardSprites;
    bool isOn = false;
};

// Swells and shrinks a few times, again and again.
class ScaleAttention : public BaseBehaviour, public AttentionCatcher {
public:
    bool IsOn() const override { return bool(routine); }
    void TurnOn() override;
    void TurnOff() override;
    void PlayAnimation() override;
    COMPONENT(ScaleAttention, BaseBehaviour, AttentionCatcher)
    REFLECT(startDelay, cooldown, scaleDuration, scaleFactor, loops)
private:
    Engine::Routine Attract();
    void ReturnToStart();
    float startDelay = 1, cooldown = 3, scaleDuration = 0.8f;  // seconds
    float scaleFactor = 1.1f;
    int loops = 2;
    Engine::RoutineHandle routine;
    Engine::Tween pulse;
    std::optional<Engine::Vec3> startScale;  // while it moves
};

}
