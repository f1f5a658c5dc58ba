#include "tutorial/farm/FarmBlock.h"
#include "engine/render/Camera.h"
#include "engine/scene/SceneManager.h"
#include "engine/ui/Canvas.h"
#include "farm/objects/animals/AnimalView.h"
#include "farm/world/terrain/Planting.h"
#include "text/Strings.h"
#include "tutorial/FarmTutorialPanel.h"
#include "tutorial/TutorialBlockEvent.h"
#include "tutorial/TutorialObject.h"
#include "ui/elements/CameraUtils.h"
#include "ui/EventInterceptionOverlay.h"
#include "ui/WindowBehaviour.h"

namespace Bramblewick::Tutorial {

using namespace Farm;

void FarmBlock::Teach(const std::string& block, std::vector<Step> steps) {
    CheckIfActive(BlockId = block);
    InitializeSteps(std::move(steps));
}

void FarmBlock::ForgetOtherScenes() {
    if (isActive && triggerSystem->IsAnyBlockTriggerReady(BlockId))
        triggerSystem->ResetBlock(BlockId);
}

// ---- steps ----

TutorialBlock::StepActivation FarmBlock::Hold(std::int32_t order, Names hidden) {
    return [=, this](const std::string&, const Callback<>& dispose) { TakeTurn(order, hidden, dispose); };
}

TutorialBlock::StepActivation FarmBlock::Touch(Place place) {
    return [=, this](const std::string& text, const Callback<>& dispose) { ShowWhereToTouch(place, text, dispose); };
}

TutorialBlock::StepActivation FarmBlock::Say(float height) {
    return [=, this](const std::string& text, const Callback<>& dispose) {
        ClearTutorialPanel();
        Popup()
            .SetText(Words(text))
            .SetPopupPosition(GameSize() * Vec2(0.5f, height))
            .SetCloseOnClick(true)
            .SetOnClose(dispose)
            .Show();
    };
}

TutorialBlock::StepActivation FarmBlock::End() {
    return [](const std::string&, const Callback<>& dispose) { dispose(); };
}

void FarmBlock::TakeTurn(std::int32_t order, const Names& hidden, const Callback<>& begin) {
    hasTurn = true;
    Callback<> onTurn(this, [this, hidden, begin] {
        if (!hasTurn)
            return;  // ended while it waited
        for (auto& name : hidden)
            Hide(Named(name));
        look = std::max(0.0f, firstLook - eventQueue->LookedInVain());
        ShowEmptyPanel();
        StartRoutine(WatchTheWay());
        begin();
    });
    auto event = std::make_unique<TutorialBlockEvent>(
        order, this, [this, mine = ++turn] { return !hasTurn || turn != mine; }, onTurn);
    event->CanWait = canWait;
    eventQueue->AddEvent(std::move(event));
}

TutorialBuilder FarmBlock::PointTo(Engine::SceneObject& target, const Place& place, const std::string& text) {
    auto popup = Popup();
    popup.SetMode(text.empty() ? PanelMode::ArrowOnly : PanelMode::Arrowed)
        .SetText(text.empty() ? "" : Words(text))
        .SetSeenFirst(std::exchange(look, 0))
        .SetLit(place.light.empty() ? nullptr : Named(place.light))
        .PointAt(&target, place.at, ZoneMode::Click, place.light.empty() ? FlashLightType::Circle : FlashLightType{});
    popup.FlashLightEnabled = place.isLit;
    float words = place.words ? place.words : popup.InteractionZonePosition.y < GameSize().y / 2 ? 0.4f : 0.25f;
    return popup.SetPopupPosition(GameSize() * Vec2(0.5f, words))
        .SetArrowAtTarget(ArrowType::Simple)
        .SetCloseOnInteraction(true)
        .SetCallOnCloseImmediate(true);  // before what the touch opens is there
}

TutorialBuilder FarmBlock::PointToAnimal(Farm::MapObjects::Animals::AnimalView& animal, const std::string& text) {
    constexpr float middle = 0.9f, size = 260;  // of its height in the world; on the canvas
    auto* camera = Engine::Camera::Main(world());
    auto at = [=, &animal] { return Vec2(camera->WorldToScreen(animal.Position() + Engine::Vec3(0, middle, 0))); };
    for (auto* trees : Farm::PlantingRow::Before(world(), animal.Position()))
        Hide(&trees->object());
    return PointToPlace(animal, at, size, text);
}

TutorialBuilder FarmBlock::PointToPlace(
    const Engine::Object& thing, std::function<Vec2()> at, float size, const std::string& text) {
    auto findPlaces = [=, this](TutorialBuilder& popup) {
        constexpr float reach = 150;  // of the arrow
        const Vec2 above(0, (size / 2 + reach) * CameraUtils::MainCanvas(world()).ScaleFactor());
        popup.SetupFlashLight(at(), Vec2(size), 0, FlashLightType::Circle)
            .SetupInteractionZone(ZoneMode::Click, at())
            .SetupArrow(at() + above, -90, ArrowType::Simple);
    };
    look = 0;  // he has seen enough on the camera's way there
    auto popup = Popup();
    return popup.SetMode(PanelMode::Arrowed)
        .SetText(Words(text))
        .SetPlaces({&thing, findPlaces})
        .SetInteractionZoneSize(Vec2(size))
        .SetKeepsTouch(true)
        .SetPopupPosition(GameSize() * Vec2(0.5f, 0.25f))
        .SetCloseOnInteraction(true)
        .SetCallOnCloseImmediate(true);
}

void FarmBlock::ShowWhereToTouch(const Place& place, const std::string& text, const Callback<>& dispose) {
    auto* target = Named(place.at);
    if (!target || (!place.light.empty() && !Named(place.light)))
        return AskAgain();
    ClearTutorialPanel();
    bool leadsOn = !target->GetComponentInParent<WindowBehaviour>();
    if (leadsOn)
        wayBack = {};
    PointTo(*target, place, text)
        .SetOnClose({this,
            [=, this] {
                if (leadsOn)
                    wayBack = [=, this] { ShowWhereToTouch(place, text, {}); };
                dispose();
            }})
        .Show();
}

TutorialBlock::StepActivation FarmBlock::LookAt(Place place) {
    return [=, this](const std::string& text, const Callback<>& dispose) { ShowThing(Named(place.at), text, dispose); };
}

bool FarmBlock::IsFarmSeen() const {
    return !tutorialPanel().IsShowing() && !uiManager->HasActiveDialogs() && !eventQueue->Paused() &&
        !(overlay && overlay->IsShowing());
}

// A window that the player has closed again: the lesson would wait for ever.
Engine::Routine FarmBlock::WatchTheWay() {
    constexpr float patience = 1.5f;  // seconds
    for (float idle = 0; hasTurn;) {
        co_await Engine::Seconds{0.25f};
        idle = wayBack && IsFarmSeen() ? idle + 0.25f : 0;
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

void FarmBlock::Hide(Engine::SceneObject* object) {
    if (!object)
        return;
    object->SetActive(false);
    hiddenObjects.push_back(object);
}

void FarmBlock::CleanUp() {
    hasTurn = false;
    wayBack = {};
    for (auto& object : std::exchange(hiddenObjects, {}))
        if (object)
            object->SetActive(true);
}

void FarmBlock::ShowThing(Engine::SceneObject* thing, const std::string& text, const Callback<>& dispose) {
    if (!thing || !thing->ActiveInHierarchy())
        return AskAgain();
    ClearTutorialPanel();
    PointTo(*thing, {thing->name}, text)
        .PointAt(thing, thing->name, ZoneMode::None)
        .SetCloseOnInteraction(false)
        .SetCloseOnClick(true)
        .SetOnClose(dispose)
        .Show();
}

}
