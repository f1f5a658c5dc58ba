#pragma once
#include "engine/base/Reflect.h"

namespace Engine {

// The shape of a motion over time; Default is OutQuad. Flash: flickers `overshoot` times between start and end.
enum class Ease : std::uint8_t {
    Default,
    Linear,
    InSine,
    OutSine,
    InOutSine,
    InQuad,
    OutQuad,
    InOutQuad,
    InCubic,
    OutCubic,
    InOutCubic,
    InQuart,
    OutQuart,
    InOutQuart,
    InQuint,
    OutQuint,
    InOutQuint,
    InExpo,
    OutExpo,
    InOutExpo,
    InCirc,
    OutCirc,
    InOutCirc,
    InBack,
    OutBack,
    InOutBack,
    InElastic,
    OutElastic,
    InOutElastic,
    InBounce,
    OutBounce,
    InOutBounce,
    Flash,
    InFlash,
    OutFlash,
    InOutFlash
};
ENUM(Ease, Default, Linear, InSine, OutSine, InOutSine, InQuad, OutQuad, InOutQuad, InCubic, OutCubic, InOutCubic,
    InQuart, OutQuart, InOutQuart, InQuint, OutQuint, InOutQuint, InExpo, OutExpo, InOutExpo, InCirc, OutCirc,
    InOutCirc, InBack, OutBack, InOutBack, InElastic, OutElastic, InOutElastic, InBounce, OutBounce, InOutBounce, Flash,
    InFlash, OutFlash, InOutFlash)

// t from 0 to 1. Overshoot: of Back how far (1.7 is 10 %), of Elastic the height, of Flash the number of flickers.
// Period: of Elastic (0: 0.3), of Flash -1..1: flickers grow weaker towards the end (positive) or the start.
float Shape(Ease ease, float t, float overshoot = 0, float period = 0);

}
