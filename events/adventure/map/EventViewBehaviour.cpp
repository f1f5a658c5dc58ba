#include "events/adventure/map/EventViewBehaviour.h"
#include "events/adventure/AdventureProgress.h"
#include "events/adventure/map/AdventureStartClip.h"
#include "events/adventure/map/BuildingBehaviour.h"
#include "events/adventure/map/LevelPointers.h"
#include "events/adventure/map/ShowBoughtAnimal.h"
#include "events/adventure/map/ViewEvents.h"
#include "events/adventure/map/WaypointSystem.h"
#include "events/adventure/ui/AdventureHud.h"
#include "farm/world/FarmRecords.h"
#include "farm/world/terrain/TerrainController.h"
#include "framework/core/SceneLoader.h"
#include "sound/AudioManager.h"
#include "triggers/TriggerSystem.h"
#include "ui/EventInterceptionOverlay.h"
#include "ui/FarmViewEvents.h"
#include "ui/SystemWindow.h"
#include "ui/UiManager.h"

namespace Bramblewick::Events {

using namespace Engine;

static constexpr float cheeringZoom = 26, flightTime = 10;

Routine EventViewBehaviour::Enter() {
    audio->PlayMusic("main_theme");
    if (progress->Visited())
        co_await Until{[this] { return !sceneLoader->IsAnySceneLoadingRightNow(); }};
    else {
        progress->SetVisited(true);
        audio->PlaySound("snow_adventure_enter");
        co_await startClip->Show();
    }
    CanLaunchQueue = Farm::QueueLaunchDecision::Yes;
    triggers->NotifyEventHappened(Triggers::TriggerEvents::event_snowadventure_enter);
}

void EventViewBehaviour::ActivateView() {
    terrain->StartScanRoutine();
    queue->Init({this}, nullptr);
    sceneLoader->OnSceneLoadStarted.Add(this, [this](const std::string&) { queue->Dispose(); });
}

void EventViewBehaviour::ShowProgress(const AdventureChange& change) {
    // They stand there when the curtain opens.
    waypoints->SpawnPuppies(change.from);
    pointers->ShowPointers(change.level, change.isNewStage && !change.isFinished);

    const int closedStages = change.isFinished ? progress->ClosedStage(change.level - 1).value_or(0) + 1 : change.stage;
    ShowGiven(closedStages - change.hasGift);

    if (change.diamonds && counters) {
        counters->Await(change.diamonds, 0);
        auto bring = [this, sum = change.diamonds] {
            if (uiManager->HasActiveDialogs())
                counters->Await(-sum, 0);  // the next level's window is open: nothing flies across it
            else
                counters->BringDiamonds();
        };
        queue->AddEvent(
            std::make_unique<Farm::CustomActionEvent>(Callback<>{this, bring}, Farm::ShowOrder::LevelReward));
    }
    if (change.type == EventProgressChangeType::Downgrade)
        queue->AddEvent(std::make_unique<ProgressDownEvent>(change.level, change.from));
    if (change.isBrokenOff && change.level < change.from) {
        auto tell = [this, level = change.level](Callback<> done) {
            SystemWindow::Data message{"event_adventure_broken_off", {level}};
            uiManager->ShowSystemWindow(
                {.Data = std::move(message), .OnCloseCallback = std::move(done)}, TargetDialog::NEW);
        };
        queue->AddEvent(
            std::make_unique<Farm::WaitingEvent>(Callback<Callback<>>{this, tell}, Farm::ShowOrder::PuppiesMove));
    }
    if (change.type == EventProgressChangeType::Upgrade)
        queue->AddEvent(std::make_unique<ProgressUpEvent>(change.level));
    if (change.isNewStage) {
        // Nobody starts a level in the middle of all this.
        if (overlay)
            overlay->Show(this);
        auto free = [this] {
            if (overlay && overlay->Owner() == this)
                overlay->Hide();
        };
        queue->AddEvent(
            std::make_unique<Farm::CustomActionEvent>(Callback<>{this, free}, Farm::ShowOrder::TouchesCount));
        queue->AddEvent(std::make_unique<ZoomCameraEvent>(cheeringZoom, 1.0f, 0.5f));
        queue->AddEvent(std::make_unique<PuppyHappyEvent>());
        if (!change.isFinished)
            queue->AddEvent(std::make_unique<NewStageCinematicCameraEvent>(change.stage, flightTime));
    }
    if (change.isFinished)
        queue->AddEvent(std::make_unique<ShowSnowAdventureFinish>());
}

void EventViewBehaviour::ShowGiven(int stages) {
    for (auto& root : world().scenes.Roots())
        for (auto* building : root->GetComponentsInChildren<BuildingBehaviour>())
            building->ShowGiven(stages);
}

void EventViewBehaviour::ShowStageReward(const std::vector<RewardItem>& rewards) {
    if (shopButton)
        shopButton->SetVisible(false);
    for (auto& reward : rewards)
        if (reward.Type == ItemType::Button && counters)
            counters->Await(0, reward.Count);
    auto open = [this] {
        ShowGiven(progress->ClosedStage(progress->Level() - 1).value_or(0) + 1);
        if (counters)
            counters->CountButtons();
    };
    queue->AddEvent(std::make_unique<ApplyStageRewards>(rewards, Callback<>{this, open}));
    queue->AddEvent(std::make_unique<ChangeShopButtonVisibility>(true, Farm::ShowOrder::ShopOpens));
}

// Across the trail from the next level, where no wall ends, and beside the level after that.
void EventViewBehaviour::ShowBoughtAnimal(const Farm::Info::AnimalInfo& animal) {
    const auto& next = waypoints->GetWaypointByLevel(progress->Level());
    const Vec3 place = next.GetLocation();
    const float side = place.x > 0.2f ? -1 : 1;
    const float after = waypoints->GetWaypointByLevel(progress->Level() + 1).GetLocation().x;
    const float x = side * std::max(side * place.x + next.outerRadius + 0.9f, side * after + 1.4f);
    animalSpawnPoint->SetWorldPosition({x, place.y, place.z - 0.6f});
    waypoints->MakeRoom(progress->Level(), animalSpawnPoint->WorldPosition());
    queue->AddEvent(std::make_unique<Events::ShowBoughtAnimal>(animal.Type, *animalSpawnPoint));
}

}
