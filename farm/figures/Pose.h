#pragma once
#include "engine/base/Reflect.h"

namespace Bramblewick::Farm {

// How a figure holds itself at this moment; animators move it. It faces left. Angles are in degrees: what hangs swings
// back, and heads nod, with a positive one. Up to 20 look natural. Lengths are shares of the figure's height, so that
// chicks and horses share their motions.
struct Pose {
    float size = 1;
    float lift = 0;     // off the ground
    float stretch = 1;  // taller and thinner, or flatter and wider
    float lean = 0;     // the whole figure, about its foot; positive: forward
    float breath = 1;   // the trunk's size, above legs that stand still
    float crouch = 0;   // 1: lies on the ground with its legs folded
    float head = 0, headDown = 0, headForward = 0;
    float ears = 0;  // outwards
    float tail = 0, wings = 0;
    float legFrontNear = 0, legFrontFar = 0, legBackNear = 0, legBackFar = 0;
    float turn = 0;  // what turns at a building, such as sails or a telescope
    bool eyesShut = false, mouthOpen = false;
    bool worried = false, inBranches = false;  // dogs only
    bool rolled = false;                       // puppies only: curled up to a ball, which `turn` rolls
    REFLECT(size, lift, stretch, lean, breath, crouch, head, headDown, headForward, ears, tail, wings, legFrontNear,
        legFrontFar, legBackNear, legBackFar, turn, eyesShut, mouthOpen, worried, inBranches, rolled)
};

}
