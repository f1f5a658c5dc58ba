#pragma once
#include "engine/scene/SceneObject.h"

namespace Bramblewick {

// Beside a Canvas: the scene's main one, also found by Reference<UiCanvas>.
class UiCanvas : public Engine::Component {
public:
    COMPONENT(UiCanvas, Engine::Component)
};

}
