#pragma once
#include "match3/view/FieldView.h"

namespace Bramblewick::Match3::View {

class ExtraGoalSettings;
class GoalSettings;

// Plays what belongs to no single chip or cell. Each effect gets all its lengths when its animation begins, then lives
// and returns to the pool by itself.
class FieldEffects : public BaseBehaviour, public EffectPictures {
public:
    // On a canvas over the HUD, for what flies there. It is laid over the field, so that places are the same.
    Link<SceneObject> overHud{this};
    void Play(Animation& animation) override;
    COMPONENT(FieldEffects, BaseBehaviour, EffectPictures)
    REFLECT(overHud)
protected:
    void OnStart() override;

private:
    template <class T> T& Show(std::string_view key, Vec3 place, Color color = {}, float angle = 0, float scale = 1);
    template <class T> T& ShowOverHud(std::string_view key, Vec3 place);
    void PlayFlight(Animation& animation);
    void PlayAnimal(Animation& animation);
    std::function<void()> Pop(Vec3 place);  // when something has arrived at a counter
    void Line(Vec3 place, ChipType type, bool vertical, float seconds);
    void Shake(float strength, float seconds);
    Parent<FieldView> view{this};
    Reference<ExtraGoalSettings> goalLooks{this};
    Reference<GoalSettings> movesLooks{this};
    std::vector<float> steps;  // of the animation that begins
    double shakenUntil = 0;
    float shakeStrength = 0;
};

}
