#include "tutorial/farm/FarmBlock.h"
#include "engine/scene/SceneManager.h"
#include "text/Strings.h"
#include "tutorial/FarmTutorialPanel.h"
#include "tutorial/TutorialBlockEvent.h"
#include "tutorial/TutorialObject.h"
#include "ui/EventInterceptionOverlay.h"
#include "ui/WindowBehaviour.h"

namespace Bramblewick::Tutorial {

using namespace Farm;

void FarmBlock::Teach(const std::string& block, std::vector<Step> steps) {
    CheckIfActive(BlockId = block);
    InitializeSteps(std::move(steps));
}

// ---- steps ----

TutorialBlock::StepActivation FarmBlock::Hold(std::int32_t order, Names hidden) {
    return [=, this](const std::string&, const Callback<>& dispose) { TakeTurn(order, hidden, dispose); };
}

TutorialBlock::StepActivation FarmBlock::Touch(Place place) {
    return [=, this](const std::string& text, const Callback<>& dispose) { ShowWhereToTouch(place, text, dispose); };
}

TutorialBlock::StepActivation FarmBlock::End() {
    return [](const std::string&, const Callback<>& dispose) { dispose(); };
}

void FarmBlock::TakeTurn(std::int32_t order, const Names& hidden, const Callback<>& begin) {
    hasTurn = true;
    for (auto& name : hidden)
        Hide(name);
    Callback<> onTurn(this, [this, begin] {
        ShowEmptyPanel();
        StartRoutine(WatchTheWay());
        begin();
    });
    eventQueue->AddEvent(std::make_unique<TutorialBlockEvent>(order, this, [this] { return !hasTurn; }, onTurn));
}

void FarmBlock::ShowWhereToTouch(const Place& place, const std::string& text, const Callback<>& dispose) {
    auto* target = Named(place.at);
    auto* lit = place.light.empty() ? target : Named(place.light);
    if (!target || !lit)
        return AskAgain();
    ClearTutorialPanel();
    wayBack = {};
    bool leadsOn = !target->GetComponentInParent<WindowBehaviour>();
    auto popup = Popup();
    popup.SetMode(PanelMode::Arrowed)
        .SetText(Words(text))
        .SetLit(lit)
        .PointAt(target, place.at, ZoneMode::Click, FlashLightType::Circle);
    float words = place.words ? place.words : popup.InteractionZonePosition.y < gameSize.y / 2 ? 0.4f : 0.25f;
    popup.SetPopupPosition(gameSize * Vec2(0.5f, words))
        .SetArrowAtTarget(ArrowType::Simple)
        .SetCloseOnInteraction(true)
        .SetCallOnCloseImmediate(true)  // before what the touch opens is there
        .SetOnClose({this,
            [=, this] {
                if (leadsOn)
                    wayBack = [=, this] { ShowWhereToTouch(place, text, {}); };
                dispose();
            }})
        .Show();
}

// A window that the player has closed again: the lesson would wait for ever.
Engine::Routine FarmBlock::WatchTheWay() {
    constexpr float patience = 1.5f;  // seconds
    for (float idle = 0; hasTurn;) {
        co_await Engine::Seconds{0.25f};
        bool free = wayBack && !tutorialPanel().IsShowing() && !uiManager->HasActiveDialogs() &&
            !eventQueue->Paused() && !(overlay && overlay->IsShowing());
        idle = free ? idle + 0.25f : 0;
        if (idle >= patience)
            std::exchange(wayBack, {})();
    }
}

// ---- what it shows ----

Engine::SceneObject* FarmBlock::Named(const std::string& name) const {
    for (auto& root : world().scenes.Roots())
        for (auto* names : root->GetComponentsInChildren<TutorialObjectContainer>())
            if (auto* found = names->GetObject(name); found && found->ActiveInHierarchy())
                return found;
    return nullptr;
}

std::string FarmBlock::Words(const std::string& key) const { return Strings::Of(world()).Get(key); }

void FarmBlock::Hide(const std::string& button) {
    if (auto* object = Named(button)) {
        object->SetActive(false);
        hiddenObjects.push_back(object);
    }
}

void FarmBlock::CleanUp() {
    hasTurn = false;
    wayBack = {};
    for (auto& object : std::exchange(hiddenObjects, {}))
        if (object)
            object->SetActive(true);
}

}
