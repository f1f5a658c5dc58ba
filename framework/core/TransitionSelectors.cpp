#include "framework/core/TransitionSelectors.h"
#include "engine/anim/AnimatorController.h"
#include "engine/anim/Tween.h"

namespace Bramblewick {

int RandomTransitionSelector::Choose(Animator& animator) { return ChanceForShow(animator).Range(0, limit); }

// The first index also wins the draw of 0, whatever its weight.
int WeightTransitionSelector::Choose(Animator& animator) {
    int sum = 0;
    for (int w : weights) sum += w;
    int left = ChanceForShow(animator).Range(0, sum + 1);
    for (std::size_t i = 0; i < weights.size(); ++i) {
        if (weights[i] >= left) return int(i);
        left -= weights[i];
    }
    return -1;
}

void AddTransitionSelectors(World& world) {
    AddStateBehaviour<RandomTransitionSelector>(world);
    AddStateBehaviour<WeightTransitionSelector>(world);
    AddStateBehaviour<StateCommentary>(world);
}

}
