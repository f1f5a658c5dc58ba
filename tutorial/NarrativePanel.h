#pragma once
#include "engine/assets/Assets.h"
#include "framework/core/Callback.h"
#include "framework/core/Reference.h"
#include "tutorial/NarrativePanelCharacter.h"

namespace Bramblewick {
class Blackout;
class ButtonBackController;
class ScreenSpaceAnimalDialog;
}

namespace Bramblewick::Narrative {

class NarrativeController;

// Two characters who talk over the dimmed farm. A tap completes the phrase that is being written, the next
// one goes on.
class NarrativePanel : public BaseBehaviour {
public:
    void ShowBlock(const CharacterPhrase& first,
        Callback<> onComplete);  // onComplete: once all of it has gone
    void ShowPhrase(const CharacterPhrase& phrase);
    void HideBlock();

    COMPONENT(NarrativePanel, BaseBehaviour)
    REFLECT(
        panel, phraseText, blurPanel, leftCharacter, rightCharacter, skipButton, timeShiftDarkPanel, TextAnimationSpeed)

protected:
    void OnAwake() override;

private:
    static constexpr float characterChangeTime = 0.4f;  // seconds
    void SetInteractable(bool interactable);
    void TryShowNextPhrase();
    void Skip();
    void StopWriting();
    Engine::Routine Open(const CharacterPhrase* first);
    Engine::Routine Speak();
    Engine::Routine Close();

    Engine::Link<Engine::Animator> panel{this};
    Engine::Link<Engine::Text> phraseText{this};
    Engine::Link<Blackout> blurPanel{this};
    Engine::Link<NarrativePanelCharacter> leftCharacter{this}, rightCharacter{this};
    Engine::Link<Engine::Button> skipButton{this};
    float timeShiftDarkPanel = 0.3f;      // seconds in which the farm is dimmed
    std::int32_t TextAnimationSpeed = 1;  // letters each 1/50 s

    Engine::Self<Engine::CanvasGroup> canvasGroup{this};
    Engine::Dependency<NarrativeController> controller{this};
    Engine::Dependency<ButtonBackController> buttonBack{this};
    Reference<ScreenSpaceAnimalDialog> bubble{this};  // what an animal says meanwhile isn't seen
    Callback<> onComplete;
    Engine::Assets::Loan pictures;  // of all who may speak
    const CharacterPhrase* currentPhrase = nullptr;
    bool isHandleClick = false, isWriting = false;
    Engine::RoutineHandle running;  // opens, speaks or closes
};

// The text with all letters from the given byte on unseen, so that nothing moves while it is written.
std::string PartlyWritten(const std::string& text, std::size_t from);
// The place after so many letters; marks like <color=…> count as none.
std::size_t AfterLetters(const std::string& text, std::size_t from, int letters);

}  // namespace Bramblewick::Narrative
