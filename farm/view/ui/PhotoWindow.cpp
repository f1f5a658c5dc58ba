#include "farm/view/ui/PhotoWindow.h"
#include "farm/view/ui/PhotographyPanel.h"
#include "match3/view/windows/LevelPassingWindow.h"

namespace Bramblewick::Farm::UI {

void PhotoWindow::Initialize(const std::any& data) {
    WindowBehaviour::Initialize(data);
    if (auto taken = panel ? panel->Photo() : Engine::SpriteRef())
        photo->sprite = taken;
    share->InitForFarm();
}

void PhotoWindow::Closed() {
    WindowBehaviour::Closed();
    photo->sprite = {};
    if (panel)
        panel->ForgetPhoto();
}

}
