#include "farm/objects/animals/SceneCharacterBubbles.h"
#include "engine/anim/Tween.h"
#include "engine/console/Console.h"
#include "framework/core/Check.h"
#include "framework/core/Extensions.h"

namespace Bramblewick::Farm::UI {

void BubbleBehaviour::Initialize() {
    if (std::exchange(initialized, true))
        return;
    icons = object().GetComponentsInChildren<IconBehaviour>(true);
    Check::True(!icons.empty(), "Icons count in bubble with name {0} == 0", object().name);
}

bool BubbleBehaviour::IsSuitable() {
    Initialize();
    return true;
}

void SceneCharacterBubbleBehaviour::OnAwake() {
    bubbles = goalBubbles->GetComponentsInChildren<Bubble>(true);
    auto& console = Console::Of(*this);
    console.Add(this, "TextBubble", [this](std::string text) { ShowSimpleText(text); });
    console.Add(this, "IconBubble", [this](std::string icon) { ShowSimpleIcon(SpriteRef(icon)); });
    console.Add(this, "GoalBubble", [this] { ShowRandomGoalsBasedMessage(); });
}
void SceneCharacterBubbleBehaviour::OnDestroy() { Console::Of(*this).Remove(this); }

void SceneCharacterBubbleBehaviour::HideAll() {
    for (auto* part : {&simpleText, &simpleIcon, &goalBubbleBackground})
        (*part)->SetActive(false);
    for (auto* bubble : bubbles)
        bubble->BubbleObject().SetActive(false);
}

void SceneCharacterBubbleBehaviour::ShowSimpleText(const std::string& text) {
    HideAll();
    simpleText->SetActive(true);
    simpleText->GetComponentInChildren<Text>()->SetText(text);
}

void SceneCharacterBubbleBehaviour::ShowSimpleIcon(const SpriteRef& icon) {
    HideAll();
    simpleIcon->SetActive(true);
    simpleIcon->GetComponentInChildren<Image>("Icon")->sprite = icon;
}

void SceneCharacterBubbleBehaviour::ShowRandomGoalsBasedMessage() {
    HideAll();
    std::vector<Bubble*> suitable;
    std::ranges::copy_if(bubbles, std::back_inserter(suitable), &Bubble::IsSuitable);
    Check::True(!suitable.empty(), "Can't get random element: enumerable is empty");
    ShowGoalsBasedBubble(*ChanceForShow(*this).Pick(suitable));
}

void SceneCharacterBubbleBehaviour::ShowGoalsBasedBubble(Bubble& bubble) {
    bubble.PrepareToShow();
    bubble.BubbleObject().SetActive(true);
    goalBubbleBackground->SetActive(true);
}

}
