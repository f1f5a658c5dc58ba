#pragma once
#include "ui/StandaloneWindow.h"

namespace Bramblewick {

// New content is there: OK fetches it. Works before the game has started.
class ContentLoadingStandaloneWindow : public StandaloneWindow {
public:
    void Init() override;
    void Hide() override;
    COMPONENT(ContentLoadingStandaloneWindow, StandaloneWindow)
private:
    void Load();
    Engine::Child<Engine::Button> okButton{this, "OkButton"};
    Engine::Child<Engine::Image> progressImage{this, "ProgressMask"}, progressObj{this, "ProgressBar"};
};

}
