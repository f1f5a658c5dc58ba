#pragma once
#include "engine/ui/Canvas.h"
#include "framework/core/BaseBehaviour.h"

namespace Bramblewick {

class DialogManager;

// On a window: counters of the scene that it is about stay bright while it is in view.
//     "KeepsBright": {"tags": ["CoinsPanel"]}
class KeepsBright : public BaseBehaviour {
public:
    std::vector<std::string> tags;
    const std::vector<Engine::Ptr<Engine::SceneObject>>& Counters() const { return counters; }
    void OnEnable() override;
    COMPONENT(KeepsBright, BaseBehaviour)
    REFLECT(tags)
private:
    std::vector<Engine::Ptr<Engine::SceneObject>> counters;
};

// Over the darkness, below the windows: draws those counters there once more. They stay where they are: others look for
// them in the HUD, whichever windows come and go.
class BrightCounters : public Engine::Graphic {
    Engine::Parent<DialogManager> manager{this};

public:
    void Draw(Engine::Painter& painter, const Engine::Paint& paint) override;
    COMPONENT(BrightCounters, Graphic)
};

}
