/*
 * Turns the progress of a motion into its eased share. Shape deals with Default and Linear itself,
 * sends the flash kinds to Flicker, and splits the others by their place in the enum into a family
 * and a direction. In holds one curve for each family, which Shape mirrors for out and halves for
 * in-out. Back and elastic shares may leave 0..1.
 */
#include "engine/anim/Easing.h"
#include <cmath>

namespace Engine {

constexpr float pi = 3.14159265f;

// The way in of each family; out is the same from the other end, and in-out half of each.
static float In(int family, float t, float overshoot, float period) {
    switch (family) {
    case 0: return 1 - std::cos(t * pi / 2);
    case 1: return t * t;
    case 2: return t * t * t;
    case 3: return t * t * t * t;
    case 4: return t * t * t * t * t;
    // exp2 alone would start at 1/1024; the subtracted term removes that at t = 0 and fades to
    // nothing at t = 1.
    case 5: return t <= 0 ? 0 : std::exp2(10 * (t - 1)) - (1 - t) / 1024;
    case 6: return 1 - std::sqrt(std::max(0.0f, 1 - t * t));
    case 7: {
        float s = overshoot == 0 ? 1.70158f : overshoot;
        return t * t * ((s + 1) * t - s);
    }
    case 8: {
        float p = period == 0 ? 0.3f : period, height = std::max(1.0f, overshoot);
        // The shift makes the sine -1/height at t = 1, so the curve ends at exactly 1. A height of
        // at least 1 keeps asin within its range.
        float shift = std::asin(1 / height) * p / (2 * pi);
        return t <= 0 ? 0 : t >= 1 ? 1 : -height * std::exp2(10 * (t - 1)) * std::sin((t - 1 - shift) * 2 * pi / p);
    }
    default: {  // a ball that comes to rest, seen backwards
        float x = 1 - t, k = 7.5625f;
        if (x < 1 / 2.75f)
            return 1 - k * x * x;
        if (x < 2 / 2.75f)
            return x -= 1.5f / 2.75f, 1 - (k * x * x + 0.75f);
        if (x < 2.5f / 2.75f)
            return x -= 2.25f / 2.75f, 1 - (k * x * x + 0.9375f);
        return x -= 2.625f / 2.75f, 1 - (k * x * x + 0.984375f);
    }
    }
}

static float Flicker(Ease ease, float t, float overshoot, float period) {
    float count = overshoot < 1 ? 3 : std::floor(overshoot), phase = t * count;
    // At t = 1 the phase equals the count, so the step is held at the last one and part becomes 1.
    // Odd steps run backwards: 3 flickers end at 1, 2 end at 0.
    int step = std::min(int(phase), int(count) - 1);
    float part = phase - float(step);
    if (ease == Ease::InFlash)
        part *= part;
    else if (ease == Ease::OutFlash)
        part = 1 - (1 - part) * (1 - part);
    else if (ease == Ease::InOutFlash)
        part = part * part * (3 - 2 * part);
    float weaker = period > 0 ? period * t : -period * (1 - t);
    return (step % 2 ? 1 - part : part) * (1 - std::min(weaker, 1.0f));
}

float Shape(Ease ease, float t, float overshoot, float period) {
    if (ease == Ease::Default)
        ease = Ease::OutQuad;
    if (ease == Ease::Linear)
        return t;
    if (ease >= Ease::Flash)
        return Flicker(ease, t, overshoot, period);
    // Needs the enum in groups of in, out and in-out, in the order of In's cases. OutQuad has
    // index 4: family 1, rest 1, so t = 0.5 gives 1 - 0.25 = 0.75.
    int index = int(ease) - int(Ease::InSine), family = index / 3;
    switch (index % 3) {
    case 0: return In(family, t, overshoot, period);
    case 1: return 1 - In(family, 1 - t, overshoot, period);
    default:
        return t < 0.5f ? In(family, 2 * t, overshoot, period) / 2 : 1 - In(family, 2 - 2 * t, overshoot, period) / 2;
    }
}

}
