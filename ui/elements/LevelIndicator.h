#pragma once
#include "engine/ui/Widgets.h"

namespace Bramblewick {

// A level on a bar, with a picture for when it is reached.
class LevelIndicator : public Engine::Component {
public:
    void SetActive(bool active) { object().SetActive(active); }
    void SetReady(bool ready) { readyImage->object().SetActive(ready); }
    COMPONENT(LevelIndicator, Engine::Component)
    REFLECT(readyImage)
private:
    Engine::Link<Engine::Image> readyImage{this};
};

}
