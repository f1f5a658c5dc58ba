#pragma once
#include "framework/core/BaseBehaviour.h"
#include "framework/core/Reference.h"

namespace Bramblewick {

class DialogManager;

// On a window: counters of the scene that it is about stay bright while it is in view.
//     "KeepsBright": {"tags": ["CoinsPanel"]}
class KeepsBright : public BaseBehaviour {
public:
    std::vector<std::string> tags;
    void OnEnable() override;
    void OnDisable() override;
    COMPONENT(KeepsBright, BaseBehaviour)
    REFLECT(tags)
private:
    struct Moved {
        Engine::Ptr<Engine::SceneObject> object, parent;
        int index;
    };
    Reference<DialogManager> dialogManager{this};
    std::vector<Moved> moved;  // over the darkness, in order
};

}
