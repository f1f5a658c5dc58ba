#include "match3/view/hud/BoosterButton.h"
#include "match3/flow/BoosterGraphicSettings.h"

namespace Bramblewick::Match3::View {

void BoosterButton::Lock(bool lock) {
    button->object().SetActive(!lock);
    lockedButton->object().SetActive(lock);
    SetSelected(false);
    SetHint(false);
}

void BoosterButton::Show(BoosterType type, int owned, bool free) {
    image->sprite = graphics->GetBoosterSprite(type);
    count->object().parent()->SetActive(owned > 0);
    count->SetText(std::to_string(owned));
    add->SetActive(owned < 1 && !free);
}

void BoosterButton::SetSelected(bool selected) { glow->SetActive(selected); }
void BoosterButton::SetHint(bool shown) { hint->SetActive(shown); }

}
