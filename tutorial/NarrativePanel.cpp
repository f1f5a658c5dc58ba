#include "tutorial/NarrativePanel.h"
#include "engine/scene/SceneManager.h"
#include "farm/view/ui/FarmPanel.h"
#include "services/ButtonBackController.h"
#include "text/Strings.h"
#include "tutorial/NarrativeSystemController.h"
#include "ui/Blackout.h"
#include "ui/Bubble.h"

namespace Bramblewick::Narrative {

using namespace Engine;

void NarrativePanel::OnAwake() {
    blurPanel->object().SetActive(false);  // unseen, it would still take every tap
}

void NarrativePanel::SetInteractable(bool interactable) {
    canvasGroup->alpha = interactable ? 1 : 0;
    canvasGroup->interactable = canvasGroup->blocksRaycasts = interactable;
    if (bubble)
        bubble->ChangeVisible(!interactable);
    if (auto* hud = world().scenes.FindComponent<Farm::UI::FarmPanel>())
        hud->SetHidden(interactable);  // or its buttons would look out behind the speakers
}

void NarrativePanel::ShowBlock(const CharacterPhrase& first, Callback<> done) {
    onComplete = std::move(done);
    if (auto* assets = world().FindService<Assets>())
        pictures = assets->Borrow({"cast"});
    isHandleClick = false;
    buttonBack->EscapeActions.Add(this, [this] { TryShowNextPhrase(); });
    SetInteractable(true);
    blurPanel->IsClear = false;
    blurPanel->UpdateState();
    phraseText->object().SetActive(false);
    for (auto* character : {leftCharacter.get(), rightCharacter.get()})
        character->SetDefault();
    StopRoutine(running);
    running = StartRoutine(Open(&first));
}

Routine NarrativePanel::Open(const CharacterPhrase* first) {
    blurPanel->Show(timeShiftDarkPanel);
    panel->Play("NarrativePanelBubbleShow");
    co_await Seconds{panel->ClipLength("NarrativePanelBubbleShow")};
    blurPanel->OnClicked.Remove(this);
    blurPanel->OnClicked.Add(this, [this] { TryShowNextPhrase(); });
    skipButton->onClick.Remove(this);
    skipButton->onClick.Add(this, [this] { Skip(); });
    ShowPhrase(*first);
}

void NarrativePanel::ShowPhrase(const CharacterPhrase& phrase) {
    currentPhrase = &phrase;
    isHandleClick = isWriting = false;
    phraseText->object().SetActive(false);
    leftCharacter->Show(phrase, phrase.screenSide == ScreenSide::Left);
    rightCharacter->Show(phrase, phrase.screenSide == ScreenSide::Right);

    running = StartRoutine(Speak());  // what ran before has come to its end
}

std::size_t AfterLetters(const std::string& text, std::size_t from, int letters) {
    for (; letters > 0 && from < text.size(); --letters) {
        while (from < text.size() && text[from] == '<') {
            auto end = text.find('>', from);
            if (end == text.npos)
                break;
            from = end + 1;
        }
        if (from < text.size())
            ++from;
        while (from < text.size() && (static_cast<unsigned char>(text[from]) & 0xC0) == 0x80)
            ++from;
    }
    return from;
}

std::string PartlyWritten(const std::string& text, std::size_t from) {
    return text.substr(0, from) + "<color=#00000000>" + text.substr(from) + "</color>";
}

Routine NarrativePanel::Speak() {
    co_await Seconds{characterChangeTime};
    isHandleClick = isWriting = true;
    phraseText->object().SetActive(true);
    (currentPhrase->screenSide == ScreenSide::Left ? leftCharacter : rightCharacter)->ShowItem();
    auto text = Strings::Of(world()).Get(currentPhrase->phraseKey);
    for (std::size_t written = 0; written < text.size();
        written = AfterLetters(text, written, std::max(1, TextAnimationSpeed))) {
        phraseText->SetMarked(PartlyWritten(text, written));
        co_await FixedStep{};
    }
    phraseText->SetMarked(text);
    isWriting = false;
}

void NarrativePanel::StopWriting() {
    StopRoutine(running);
    isWriting = false;
}

void NarrativePanel::TryShowNextPhrase() {
    if (!isHandleClick)
        return;
    if (!isWriting)
        return controller->TryShowNextPhrase();
    StopWriting();
    phraseText->SetMarked(Strings::Of(world()).Get(currentPhrase->phraseKey));
}

void NarrativePanel::Skip() {
    StopWriting();
    controller->Skip();
}

void NarrativePanel::HideBlock() {
    blurPanel->OnClicked.Remove(this);
    skipButton->onClick.Remove(this);
    isHandleClick = false;
    StopWriting();
    if (bubble)
        bubble->Hide();  // its words are over when it could be seen again
    for (auto* character : {leftCharacter.get(), rightCharacter.get()})
        character->Hide();
    phraseText->object().SetActive(false);
    running = StartRoutine(Close());
}

Routine NarrativePanel::Close() {
    co_await Seconds{characterChangeTime};
    blurPanel->Hide(timeShiftDarkPanel);
    panel->Play("NarrativePanelBubbleHide");
    co_await Seconds{panel->ClipLength("NarrativePanelBubbleHide")};
    SetInteractable(false);
    buttonBack->EscapeActions.Remove(this);
    pictures = nullptr;
    onComplete.Take()();
}

}  // namespace Bramblewick::Narrative
