#include "tutorial/NarrativePanelCharacter.h"
#include "text/Strings.h"

namespace Bramblewick::Narrative {

void NarrativePanelCharacter::SetDefault() {
    state = State::Hidden;
    phrase = nullptr;
    character->Play("HideStatic");
    item->Play("HideStatic");
}

void NarrativePanelCharacter::Show(const CharacterPhrase& next, bool isSpeaker) {
    auto& emotion = isSpeaker ? next.emotion : next.backEmotion;
    if (!emotion)
        return Hide();
    HideItem();
    phrase = &next;
    picture->sprite = emotion;
    if (isSpeaker)
        nameLabel->SetText(Strings::Of(world()).Get(next.name));
    if (isSpeaker || state == State::Hidden)
        namePlate->SetActive(isSpeaker);
    switch (state) {
    case State::Hidden: character->Play("Show"); break;
    case State::Background: character->Play("ShowFromBackground"); break;
    case State::Show:
        if (isSpeaker)
            return;
        character->Play("HideToBackground");
        state = State::Background;
        return;
    }
    state = State::Show;
}

void NarrativePanelCharacter::ShowItem() {
    if (!phrase || !phrase->icon)
        return;
    auto& strings = Strings::Of(world());
    itemPicture->sprite = phrase->icon;
    itemTitle->SetText(strings.Get(phrase->phraseKey + "item_title"));
    itemDescription->SetText(strings.Get(phrase->phraseKey + "item_description"));
    item->Play("Show");
}

void NarrativePanelCharacter::HideItem() {
    bool shown = phrase && phrase->icon && item->CurrentState() != Engine::NameHash("HideStatic");
    item->Play(shown ? "Hide" : "HideStatic");
}

void NarrativePanelCharacter::Hide() {
    static constexpr const char* ways[] = {"HideStatic", "Hide", "HideFromBackground"};
    character->Play(ways[int(state)]);
    HideItem();
    state = State::Hidden;
    phrase = nullptr;
}

}  // namespace Bramblewick::Narrative
