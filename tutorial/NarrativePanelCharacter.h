#pragma once
#include "engine/anim/Animator.h"
#include "engine/ui/Widgets.h"
#include "framework/core/BaseBehaviour.h"
#include "tutorial/NarrativeDialogueSettings.h"

namespace Bramblewick {
class Strings;
}

namespace Bramblewick::Narrative {

// One of the two who speak. Its animator has the states Show, Hide, HideStatic, HideToBackground,
// ShowFromBackground and HideFromBackground, that of the thing it shows Show, Hide and HideStatic.
class NarrativePanelCharacter : public BaseBehaviour {
public:
    enum class State { Hidden, Show, Background };

    void SetDefault();  // hidden at once
    void Show(const CharacterPhrase& phrase, bool isSpeaker);
    void ShowItem();  // of its phrase, if that has one
    void Hide();
    State CurrentState() const { return state; }

    COMPONENT(NarrativePanelCharacter, BaseBehaviour)
    REFLECT(character, picture, namePlate, nameLabel, item, itemPicture, itemTitle, itemDescription)

private:
    void HideItem();
    Engine::Link<Engine::Animator> character{this}, item{this};
    Engine::Link<Engine::Image> picture{this}, itemPicture{this};
    Engine::Link<Engine::Text> nameLabel{this}, itemTitle{this}, itemDescription{this};
    Engine::Link<Engine::SceneObject> namePlate{this};  // not there until it has spoken
    State state{};
    const CharacterPhrase* phrase = nullptr;
};

}  // namespace Bramblewick::Narrative
