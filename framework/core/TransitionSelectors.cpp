#include "framework/core/TransitionSelectors.h"
#include "engine/anim/AnimatorController.h"
#include "engine/anim/Tween.h"
#include "framework/core/Ranges.h"

namespace Bramblewick {

int RandomTransitionSelector::Choose(Animator& animator) { return ChanceForShow(animator).Range(0, limit); }

int WeightTransitionSelector::Choose(Animator& animator) {
    return RandomUtils::GetIndexByWeight(weights, ChanceForShow(animator));
}

void AddTransitionSelectors(World& world) {
    AddStateBehaviour<RandomTransitionSelector>(world);
    AddStateBehaviour<WeightTransitionSelector>(world);
    AddStateBehaviour<StateCommentary>(world);
}

}
