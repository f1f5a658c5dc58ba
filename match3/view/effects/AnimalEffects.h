#pragma once
#include "match3/view/effects/Explosions.h"

namespace Bramblewick::Match3::View {

// An animal of the farm comes up out of a bush before the board, does what it can, and goes. Each kind brings something
// of its own, which waits hidden in its template.
class AnimalHelper : public MovingEffect {
public:
    Link<SceneObject> bushBack{this}, bushFront{this}, hero{this}, thing{this};
    Link<SpriteRenderer> eyes{this};                     // closed; perhaps none
    void At(float seconds, std::function<void()> call);  // unless it has gone by then
    COMPONENT(AnimalHelper, MovingEffect)
    REFLECT(bushBack, bushFront, hero, thing, eyes)
protected:
    void Come(float seconds);
    void Go(float at);
    void ScaleBush(float at, float to, Engine::Ease ease);
    void PopThing(float at, float seconds = 0.25f);
};

// Leaps onto the board; where it lands the mud flies.
class PigHelper : public AnimalHelper {
public:
    Link<SceneObject> print{this};  // of its snout
    Link<SceneObject> aim{this};    // where it will land
    Link<SpriteRenderer> blast{this};
    void Leap(Vec3 to, StepTimes steps);
    COMPONENT(PigHelper, AnimalHelper)
    REFLECT(print, aim, blast)
};

// Rings its bell.
class CowHelper : public AnimalHelper {
public:
    Link<SpriteRenderer> leftWave{this}, rightWave{this};
    void Ring(StepTimes steps);
    COMPONENT(CowHelper, AnimalHelper)
    REFLECT(leftWave, rightWave)
};

// Out of its wool comes one seeker, and then there are two.
class SheepHelper : public AnimalHelper {
public:
    Link<SpriteRenderer> first{this}, second{this};
    void MakeTwo(SpriteRef seeker, StepTimes steps);
    COMPONENT(SheepHelper, AnimalHelper)
    REFLECT(first, second)
};

// Its egg holds moves, which fly to the counter.
class ChickenHelper : public AnimalHelper {
public:
    Link<SpriteRenderer> egg{this};
    Link<SceneObject> top{this}, bottom{this}, moves{this};
    void Hatch(Vec3 counter, StepTimes steps, std::function<void()> arrived);
    COMPONENT(ChickenHelper, AnimalHelper)
    REFLECT(egg, top, bottom, moves)
};

// Throws a horseshoe, which shows how lines will cross.
class HorseHelper : public AnimalHelper {
public:
    Link<SpriteRenderer> light{this};
    void Throw(StepTimes steps);
    COMPONENT(HorseHelper, AnimalHelper)
    REFLECT(light)
};

}
