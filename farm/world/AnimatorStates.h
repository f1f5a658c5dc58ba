#pragma once
#include "engine/base/Reflect.h"

namespace Bramblewick::Farm {

namespace MapObjects::Animals {

// What an animal can be asked to do. How its kind does it stands in its table of behaviours.
enum class AnimalBehaviour : std::int32_t {
    None = -1,
    Static = 0,
    Moving = 1,
    Interaction = 2,
    Happy = 3,
    Unhappy = 4,
    Tap = 5,
    Running = 6,
    Tutorial = 9,
    Eating = 10,
    Playing = 11,
    Caressing = 12,
    Look = 13,
    Custom = 14,
    EvolutionStart = 20,
    EvolutionEnd = 21,
    Sleep = 22,
    Awakening = 23,
    AwakeningByPlayer = 24,
    InBranches = 25,
};
ENUM(AnimalBehaviour, None, Static, Moving, Interaction, Happy, Unhappy, Tap, Running, Tutorial, Eating, Playing,
    Caressing, Look, Custom, EvolutionStart, EvolutionEnd, Sleep, Awakening, AwakeningByPlayer, InBranches)

}

namespace Animals {

// The states of every animal's animator, letter for letter. Tables hold the names, the
// conditions of assets/animators/farm/animal.json the numbers.
enum class AnimalAnimatorState : std::int32_t {
    BlendState = 0,  // the hub
    Static1 = 10,
    Static2,
    Static3,
    Static4,
    Static5,
    Static6,
    Static7,
    Static8,
    MoveStart = 20,
    Move,
    MoveEnd,
    Eating = 30,
    EatingBlend,
    EatingStaticIn,
    EatingStatic,
    EatingStart,
    EatingActive,
    EatingEnd,
    EatingStaticOut,
    Playing = 40,
    PlayingBlend,
    PlayingStaticIn,
    PlayingStatic,
    PlayingStart,
    PlayingActive,
    PlayingEnd,
    PlayingStaticOut,
    Caressing = 50,
    CaressingBlend,
    CaressingStaticIn,
    CaressingStatic,
    CaressingStart,
    CaressingActive,
    CaressingEnd,
    CaressingStaticOut,
    Happy = 70,
    UnhappyStart = 80,
    Unhappy,
    UnhappyEnd,
    WrongInteraction = 85,
    Tap1 = 90,
    Tap2,
    Tap3,
    Tap4,
    Look,
    RunStart = 100,
    Run,
    RunEnd,
    EvolutionStart = 200,
    EvolutionEnd,
    SleepStart = 300,
    Sleep,
    Awakening = 310,
    AwakeningByPlayer,
    InBranches = 350,
};
ENUM(AnimalAnimatorState, BlendState, Static1, Static2, Static3, Static4, Static5, Static6, Static7, Static8, MoveStart,
    Move, MoveEnd, Eating, EatingBlend, EatingStaticIn, EatingStatic, EatingStart, EatingActive, EatingEnd,
    EatingStaticOut, Playing, PlayingBlend, PlayingStaticIn, PlayingStatic, PlayingStart, PlayingActive, PlayingEnd,
    PlayingStaticOut, Caressing, CaressingBlend, CaressingStaticIn, CaressingStatic, CaressingStart, CaressingActive,
    CaressingEnd, CaressingStaticOut, Happy, UnhappyStart, Unhappy, UnhappyEnd, WrongInteraction, Tap1, Tap2, Tap3,
    Tap4, Look, RunStart, Run, RunEnd, EvolutionStart, EvolutionEnd, SleepStart, Sleep, Awakening, AwakeningByPlayer,
    InBranches)

// How far a round of care is. The animator's parameter "PlayerInteractionState" holds it.
enum class PlayerInteractionState : std::int32_t { Blend, Start, End, Static, Active, StaticIn, StaticOut };
ENUM(PlayerInteractionState, Blend, Start, End, Static, Active, StaticIn, StaticOut)

}
}
