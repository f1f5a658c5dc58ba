#pragma once
#include "ui/WindowBehaviour.h"

namespace Bramblewick {
class FacebookLevelPassingWindow;
}

namespace Bramblewick::Farm::UI {

class PhotographyPanel;

// The photograph that was just taken, with a way to tell others of the farm.
class PhotoWindow : public WindowBehaviour {
public:
    void Initialize(const std::any& data) override;
    void Closed() override;
    COMPONENT(PhotoWindow, WindowBehaviour)
    REFLECT(photo)
private:
    Engine::Link<Engine::Image> photo{this};
    Engine::Child<FacebookLevelPassingWindow> share{this};
    Reference<PhotographyPanel> panel{this};
};

}
