#include "farm/objects/decorations/Birds.h"
#include "framework/core/SceneObjectPool.h"
#include "framework/core/Tools.h"

namespace Bramblewick::Farm::MapObjects::Decorations::Birds {

// ---- one ----
Bird::Bird(Spot& start, BirdView& birdView, BirdsController& birds)
    : currentSpot(&start), area(start.area), type(start.type), view(&birdView), controller(birds) {}

void Bird::Settle() {
    SitOn(*currentSpot);
    view->PointerClick.Add(this, [this] {
        StopRoutine(routine);
        StartFly(true);
    });
    Wait(world().random.Range(5.0f, 7.0f));
}

void Bird::Leave(SceneObjectPool& pool) {
    if (view) {
        view->PointerClick.Remove(this);
        pool.Put(view->object());
    }
}

void Bird::SitOn(Spot& spot) {
    currentSpot = &spot;
    type = spot.type;
    spot.IsFree = false;
    state = State::Static;
    view->SetStartPosition(spot.Position());
}

void Bird::Wait(float seconds) {
    StopRoutine(routine);
    routine = DoAfterDelay(seconds, [this] { StartFly(false); });
}

void Bird::StartFly(bool byPlayer) {
    if (state == State::Static)
        StartFlyToSpot(controller.GetRandomFreeSpot(area), byPlayer);
}

void Bird::StartFlyToSpot(Spot* spot, bool byPlayer) {
    const auto* way = spot && currentSpot ? currentSpot->GetBezierToSpot(*spot) : nullptr;
    if (!way || !(byPlayer || controller.IsAreaVisible(area)))
        return Wait(3 + world().random.Range(5.0f, 7.0f));
    currentSpot->IsFree = true;
    spot->IsFree = false;
    type = spot->type;
    view->StartFly(
        way, [this] { state = State::Flight; },
        [this, next = Engine::Ptr<Spot>(spot)] {
            state = State::Static;
            currentSpot = next;
            Wait(world().random.Range(5.0f, 7.0f));
        });
}

void Bird::OnSpotsUpdate(const std::string& updated) {
    auto* spot = updated == area ? controller.GetSpotByType(area, type) : nullptr;
    if (!spot)
        return;
    SitOn(*spot);
    Wait(world().random.Range(5.0f, 7.0f));
}

// ---- all ----
void BirdsController::OnAwake() {
    spotsController->SpotsSet.Add(this, [this] { SetBirdsOnSpots(); });
}

void BirdsController::SetBirdsOnSpots() {
    for (auto& [area, all] : birds)
        for (auto& bird : all)
            bird->Leave(*pool);
    birds.clear();
    auto& random = world().random;
    for (auto& area : spotsController->GetAreas()) {
        auto free = spotsController->GetAllSpots(area);
        const int spots = int(free.size());
        for (auto* spot : free)
            spot->IsFree = spot->isFree;
        if (!areas->IsAreaUnlocked(area) || spots < minBirdsCount)
            continue;
        const int count = random.Range(minBirdsCount, spots < maxBirdsCount ? spots : maxBirdsCount + 1);
        for (int i = 0; i < count; ++i) {
            const auto at = std::size_t(random.Range(0, int(free.size())));
            auto* view = pool->Get<BirdView>("Bird", *world().scenes.FindTemplate("farm/Bird"), &object());
            Tools::SetLayerRecursively(view->object(), object().layer);
            auto& bird = birds[area].emplace_back(world().Make<Bird>(*free[at], *view, *this));
            bird->Settle();
            spotsController->SpotsUpdate.Add(
                bird.get(), [bird = bird.get()](const std::string& updated) { bird->OnSpotsUpdate(updated); });
            free.erase(free.begin() + std::ptrdiff_t(at));
        }
    }
}

Spot* BirdsController::GetRandomFreeSpot(const std::string& area) const {
    auto* spots = spotsController.get();  // none once the scene is on its way out
    const auto free = spots ? spots->GetFreeSpots(area) : std::vector<Spot*>();
    return free.empty() ? nullptr : world().random.Pick(free);
}
Spot* BirdsController::GetSpotByType(const std::string& area, SpotType type) const {
    return spotsController->GetSpotByType(area, type);
}
bool BirdsController::IsAreaVisible(const std::string& area) const { return areas->CurrentVisibleFarmArea() == area; }

}
