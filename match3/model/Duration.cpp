/*
 * Hands out the next free slot, zeroed, and throws once eight are taken.
 */
#include "match3/model/Duration.h"
#include <stdexcept>

namespace Bramblewick::AnimationQueue {

float& Steps::emplace_back() {
    if (count == max)
        throw std::runtime_error("an animation has at most " + std::to_string(max) + " steps");
    return values[count++] = 0;
}

}
