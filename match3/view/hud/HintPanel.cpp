#include "match3/view/hud/HintPanel.h"
#include "engine/time/Routine.h"
#include "match3/view/FieldView.h"
#include "text/Strings.h"

namespace Bramblewick::Match3::View {

void HintPanel::OnAwake() { Show(HintShowState::Nothing, true); }

void HintPanel::Show(HintShowState newState, bool forcely) {
    const bool shows = newState != HintShowState::Nothing;
    if (!forcely && shows == (state != HintShowState::Nothing))
        return;
    objBubble->SetActive(shows);
    textHint->object().SetActive(newState == HintShowState::Text);
    imageHint->object().SetActive(newState == HintShowState::Image);
    state = newState;
}

void HintPanel::HideLater() {
    if (!hiding || hiding->Done())
        hiding = DoAfterDelay(3, [this] { Hide(); });
}
void HintPanel::Hide() {
    StopRoutine(std::exchange(hiding, nullptr));
    Show(HintShowState::Nothing);
}

void HintPanel::ShowTextHint(const std::string& key, bool stays) {
    textHint->SetText(Strings::Of(world()).Get(key));
    Show(HintShowState::Text);
    if (stays)
        StopRoutine(std::exchange(hiding, nullptr));
    else
        HideLater();
}

void HintPanel::ShowChipHint(BaseChip chip) { ShowChipHint(viewCtrl->GetChipSprites(chip).main); }
void HintPanel::ShowChipHint(const Engine::SpriteRef& sprite) {
    imageHint->sprite = sprite;
    Show(HintShowState::Image);
    HideLater();
}

}
