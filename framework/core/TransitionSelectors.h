#pragma once
#include "engine/anim/Animator.h"
#include "framework/core/TypeReference.h"

// Written beside an animator's state or group; the transitions out of it test the parameter that these set.
namespace Bramblewick {

class TransitionSelector : public StateBehaviour {
public:
    bool isStateMachine = false;  // chooses when its group is entered, not its state
    AnimatorHash fieldHash;       // an integer parameter
    void OnStateEnter(Animator& animator, const State&) override {
        if (!isStateMachine)
            animator.SetInt(fieldHash, Choose(animator));
    }
    void OnGroupEnter(Animator& animator) override {
        if (isStateMachine)
            animator.SetInt(fieldHash, Choose(animator));
    }

protected:
    virtual int Choose(Animator& animator) = 0;
};

class RandomTransitionSelector : public TransitionSelector {
public:
    int limit = 0;  // chooses from 0 to below it
    REFLECT(isStateMachine, fieldHash, limit)
protected:
    int Choose(Animator& animator) override;
};

class WeightTransitionSelector : public TransitionSelector {
public:
    std::vector<int> weights;
    REFLECT(isStateMachine, fieldHash, weights)
protected:
    int Choose(Animator& animator) override;
};

class StateCommentary : public StateBehaviour {
public:
    std::string Commentary;
    REFLECT(Commentary)
};

void AddTransitionSelectors(World& world);

}
