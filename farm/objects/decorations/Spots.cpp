#include "farm/objects/decorations/Spots.h"

namespace Bramblewick::Farm::MapObjects::Decorations::Birds {

using Engine::Vec3;

// ---- the way ----
Spot* SpotBezier::TargetSpot() const { return made ? made.get() : target.get(); }

void SpotBezier::SetTarget(Spot& spot) { made = &spot; }

void SpotBezier::ChangePoint(int index, Vec3 value) {
    auto* from = object().GetComponentInParent<Spot>();
    auto* to = TargetSpot();
    Bezier::ChangePoint(index, index == 0 && from ? from->Position() : index == 3 && to ? to->Position() : value);
}

// ---- the place ----
const SpotBezier* Spot::GetBezierToSpot(const Spot& next) const {
    for (auto* way : object().GetComponentsInChildren<SpotBezier>(true))
        if (way->TargetSpot() == &next)
            return way;
    return nullptr;
}

void Spot::SetBeziers(const std::vector<Spot*>& others) {
    for (auto* way : object().GetComponentsInChildren<SpotBezier>(true))
        if (!way->TargetSpot())
            way->object().Destroy();
    for (auto* other : others) {
        if (other == this)
            continue;
        auto* way = const_cast<SpotBezier*>(GetBezierToSpot(*other));
        if (!way) {
            way = world().scenes.Create("Way", &object())->AddComponent<SpotBezier>();
            way->SetTarget(*other);
            const Vec3 step = (other->Position() - Position()) / 4.0f;
            const Vec3 up{0, 1 + glm::length(step), 0};
            way->ChangePoint(1, Position() + step + up);
            way->ChangePoint(2, other->Position() - step + up);
        }
        way->ChangePoint(0, {});
        way->ChangePoint(3, {});
    }
}

// ---- all of them ----
void SpotsController::OnAwake() {
    buildings->OnBuildingUpgraded.Add(this, [this](const std::string& area) { OnBuildingUpgraded(area); });
    loader->onFarmLoaded.Add(this, [this] { SetSpots(); });
}

std::vector<Spot*> SpotsController::FindSpots() const {
    std::vector<Spot*> found;
    for (auto& root : world().scenes.Roots())
        std::ranges::copy(root->GetComponentsInChildren<Spot>(), std::back_inserter(found));
    return found;
}

void SpotsController::SetSpots() {
    for (auto* spot : FindSpots())
        if (auto& known = spots[spot->area][spot->type]; !known)
            known = spot;
    for (auto& area : GetAreas())
        SetBeziers(area);
    SpotsSet();
}

void SpotsController::OnBuildingUpgraded(const std::string& area) {
    for (auto* spot : FindSpots())
        if (spot->area == area)
            spots[area][spot->type] = spot;
    SetBeziers(area);
    SpotsUpdate(area);
}

void SpotsController::SetBeziers(const std::string& area) {
    const auto all = GetAllSpots(area);
    for (auto* spot : all)
        spot->SetBeziers(all);
}

std::vector<std::string> SpotsController::GetAreas() const {
    std::vector<std::string> areas;
    for (auto& [area, known] : spots)
        areas.push_back(area);
    return areas;
}

std::vector<Spot*> SpotsController::GetAllSpots(const std::string& area) const {
    std::vector<Spot*> all;
    if (auto found = spots.find(area); found != spots.end())
        for (auto& [type, spot] : found->second)
            if (spot)  // its building may have gone
                all.push_back(spot.get());
    return all;
}

std::vector<Spot*> SpotsController::GetFreeSpots(const std::string& area) const {
    auto free = GetAllSpots(area);
    std::erase_if(free, [](auto* spot) { return !spot->IsFree; });
    return free;
}

Spot* SpotsController::GetSpotByType(const std::string& area, SpotType type) const {
    auto all = GetAllSpots(area);
    auto found = std::ranges::find(all, type, &Spot::type);
    return found == all.end() ? nullptr : *found;
}

}
