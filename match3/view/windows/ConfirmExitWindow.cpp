#include "match3/view/windows/ConfirmExitWindow.h"
#include "match3/boosters/PlayedLevel.h"
#include "match3/flow/IMatch3Lives.h"
#include "text/TextInitializer.h"

namespace Bramblewick::Match3 {

void Match3ConfirmExitWindow::Show() {
    WindowBehaviour::Show();
    bool infinite = lives->HasInfiniteLives();
    // The level has its life already: who stays and wins has it back.
    heartsBefore->SetText(infinite ? "∞" : std::to_string(std::min(lives->Lives() + 1, lives->MaxLives())));
    heartsAfter->SetText(infinite ? "∞" : std::to_string(lives->Lives()));
    for (auto* count : {heartsBefore.get(), heartsAfter.get()})
        count->object().parent()->FindChild("Hat")->SetActive(!match3->IsSagaLevel());
    description->Show(
        infinite ? "match3_comfirm_exit_window_description_infinity" : "match3_comfirm_exit_window_description");
}

}
