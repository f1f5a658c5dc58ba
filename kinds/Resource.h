/*
 * Gives each countable good a fixed number, registers its name for reflection and sorts the goods
 * into groups with constexpr tests. Two of the tests compare ranges of numbers and the other two
 * build on them, so a new good's number decides which groups it falls into.
 */
#pragma once
#include "engine/base/Reflect.h"

namespace Bramblewick::Wishes {

// The farm's countable goods. The names are stored and must not change.
enum class Resource : int {
    Nothing = 0,
    Apple = 1,
    Chamomile = 2,
    Drop = 3,
    Carrot = 4,
    Blueberry = 5,
    Pea = 6,
    Comb = 100,
    Maracas = 101,
    Ball = 102,
    Sponge = 103,
    // Bone and Secateurs lie just below Comb, outside both ranges, so the tests further down name
    // them one by one.
    Bone = 98,
    Secateurs = 99,
    Toolbox = 200,
    Horseshoe = 300,
    Star = 301,
    Fish = 500,
    Spike = 501,
    SnowAdventureButton = 1000,
    Ladybug = 502
};
ENUM(Resource, Nothing, Apple, Chamomile, Drop, Carrot, Blueberry, Pea, Comb, Maracas, Ball, Sponge, Bone, Secateurs,
    Toolbox, Horseshoe, Star, Fish, Spike, SnowAdventureButton, Ladybug)

constexpr bool IsFood(Resource resource) { return resource >= Resource::Apple && resource <= Resource::Pea; }
constexpr bool IsInteractionItem(Resource resource) {  // what animals are cared for with
    return resource >= Resource::Comb && resource <= Resource::Sponge;
}
constexpr bool IsSimpleResource(Resource resource) { return IsFood(resource) || resource == Resource::Secateurs; }
constexpr bool IsExtraResource(Resource resource) { return resource == Resource::Bone || IsInteractionItem(resource); }

}
