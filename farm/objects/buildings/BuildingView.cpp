#include "farm/objects/buildings/BuildingView.h"
#include "engine/nav/PathFinding.h"
#include "farm/objects/buildings/BuildingGraphics.h"
#include "farm/objects/buildings/BuildingInputReader.h"
#include "farm/objects/buildings/LandDressing.h"
#include "farm/objects/buildings/SlotInteractors.h"
#include "farm/world/FarmHandlers.h"
#include "farm/world/NarrativeEvent.h"
#include "farm/world/terrain/TerrainGrid.h"
#include "framework/core/Log.h"
#include "ui/elements/ViewHelpers.h"

namespace Bramblewick::Farm::MapObjects::Buildings {

void BuildingView::Activate(Info::BuildingController& newController) {
    BuildUp();
    controller = &newController;
    info = &newController.State();
    data = &buildingSettings->GetBuildingData(info->Type);
    pictures = buildingSettings->GetBuildingGraphics(info->Type);
    isClickable = true;
    if (pictures)
        ShowModel(info->Skin);
    SetInputReaders();
    UpdateView();
    newController.OnSkinChanged.Add(
        this, [this](const std::string& skin, Callback<> onComplete) { ChangeSkin(skin, std::move(onComplete)); });
    newController.OnPositionChanged.Add(this, [this] { UpdatePosition(); });
    UpdatePosition();
}

void BuildingView::InitAsProxy(const Info::BuildingState& state) {
    BuildUp();
    info = &state;
    data = &buildingSettings->GetBuildingData(info->Type);
}

// The next user of this view isn't to hear of this building.
void BuildingView::OnPutIntoObjectPool() {
    FreeSlots();
    SetInputSubscription(false);
    inputReaders.clear();
    if (controller) {
        controller->OnSkinChanged.Remove(this);
        controller->OnPositionChanged.Remove(this);
    }
    controller = nullptr;
    unfinished = 0;
    if (graphics)
        objectPool->Put(graphics->object());
    graphics = nullptr;
}

// ---- its model ----
void BuildingView::ShowModel(const std::string& skin) {
    const auto path = pictures->GetSkinTemplate(skin);
    const auto* source = path.empty() ? nullptr : world().scenes.FindTemplate(path);
    if (!source) {
        Log::Error("Cannot find skin {0} for building {1}.Aborting.", skin, info->Type);
        return;
    }
    std::string key = skin.empty() ? "default" : skin;
    std::ranges::transform(key, key.begin(), [](unsigned char c) { return char(std::tolower(c)); });
    graphics = objectPool->Get<BuildingGraphics>(Engine::ToText(info->Type) + "_" + key, *source, &object());
    graphics->Activate(data->LookCamera.Zoom);
    // The map is made in this very frame: all that is in the way must stand in its place.
    for (auto* upright : graphics->object().GetComponentsInChildren<LookAtCamera>())
        upright->Face();
    for (auto* land : graphics->object().GetComponentsInChildren<LandDressing>())
        land->LieFlat();
    BlockWalkers();
}

void BuildingView::ChangeSkin(const std::string& skin, Callback<> onComplete) {
    if (!pictures || pictures->GetSkinTemplate(skin).empty() || !graphics) {
        Log::Error("Cannot find skin {0} for building {1}.Aborting.", skin, info->Type);
        return;
    }
    OnUpgradeStarted();
    FreeSlots();
    SetInputSubscription(false);
    // The hammer may be done before the old model has gone: the new one is touched only after both.
    unfinished = 2;
    auto* old = graphics.get();
    old->PlayEvolutionOutAnimation({this, [this, skin, onComplete] {
                                        auto* gone = graphics.get();
                                        const bool hasBoard = gone && gone->IsBillboardActive();
                                        std::set<std::string> known;
                                        for (auto* land : Lands())
                                            known.merge(land->Names());
                                        FreeSlots();  // somebody may have come to the old model meanwhile
                                        if (gone)
                                            objectPool->Put(gone->object());
                                        ShowModel(skin);
                                        for (auto* land : Lands())
                                            land->Grow(known);
                                        if (graphics) {
                                            graphics->SetBillboardActive(hasBoard);
                                            graphics->PlayEvolutionInAnimation({}, {});
                                        }
                                        Upgraded(onComplete);
                                    }});
    old->PlayHammerAnimation({this, [this, onComplete] { Upgraded(onComplete); }});
}

std::vector<LandDressing*> BuildingView::Lands() const {
    return graphics ? graphics->object().GetComponentsInChildren<LandDressing>() : std::vector<LandDressing*>();
}

void BuildingView::FreeSlots() {
    for (auto* slot : object().GetComponentsInChildren<SlotInteractors::SlotInteractor>(true))
        slot->OnRemoveBuilding();
}

void BuildingView::Upgraded(const Callback<>& onComplete) {
    if (--unfinished)
        return;
    OnUpgradeFinished();
    SetInputReaders();
    terrain->AnimalCellSetLocked(*this);
    OnPlaceUpgradeBuilding(*this);
    if (narrativeEvent)
        narrativeEvent->HandleBuildingEvent(Narrative::BuildingAction::UpgradeBuilding, info->Type, info->Level);
    onComplete();
}

const std::vector<Point>& BuildingView::LockedPoints() const {
    static const std::vector<Point> none;
    return graphics ? graphics->GridMask().lockedPoints : none;
}

// Whoever walks goes around what the model covers.
void BuildingView::BlockWalkers() {
    auto* area = GetComponent<Engine::NavArea>();
    if (!area)
        return;
    auto& points = LockedPoints();
    area->SetEnabled(!points.empty());
    if (points.empty())
        return;
    Point low = points[0], high = points[0];
    for (auto p : points) {
        low = {std::min(low.x, p.x), std::min(low.y, p.y)};
        high = {std::max(high.x, p.x), std::max(high.y, p.y)};
    }
    const auto from = low.AsVector2() * terrain->AnimalCellSize();
    const auto to = (high + Point::One()).AsVector2() * terrain->AnimalCellSize();
    area->outline = {from, {to.x, from.y}, to, {from.x, to.y}};
    area->Changed();
}

// ---- its place ----
void BuildingView::UpdatePosition() { object().SetLocalPosition(terrain->BuildingGridToWorld(info->Position, false)); }

void BuildingView::MoveTo(Point buildingCell) {
    if (controller)
        controller->MoveTo(buildingCell);
    else
        object().SetLocalPosition(terrain->BuildingGridToWorld(buildingCell, false));
}

// ---- taps ----
void BuildingView::SetInputReaders() {
    SetInputSubscription(false);
    inputReaders.clear();
    for (auto* reader : object().GetComponentsInChildren<BuildingInputReader>(true))
        inputReaders.push_back(reader);
    SetInputSubscription(true);
}

void BuildingView::SetInputSubscription(bool subscribe) {
    for (auto& reader : inputReaders)
        if (reader) {
            reader->Clicked.Remove(this);
            if (subscribe)
                reader->Clicked.Add(this, [this](Engine::PointerEvent& event) { OnClicked(*this, event); });
        }
}

void BuildingView::PlayClickAction(Callback<> onComplete, Callback<> onStart) {
    if (graphics)
        graphics->PlayClickReaction(std::move(onComplete), std::move(onStart));
}

void BuildingView::SetOutlineActive(bool active) {
    if (!graphics)
        return;
    if (active)
        graphics->ActivateZoomOutline();
    else
        graphics->DeactivateZoomOutline();
}

// ---- upgrades ----
bool BuildingView::HasNextSkin() const {
    return controller && pictures && controller->State().Level < int(pictures->SkinKeys().size());
}

bool BuildingView::IsReadyToUpgrade() const {
    return IsUpgradable() && HasNextSkin() &&
        std::ranges::any_of(upgradeBuildingHandler->BuildingsForUpgrade(), [this](auto* offer) {
            return offer->Type() == info->Type && offer->LockStatus() == Shop::ShopLockStatus::Unlocked;
        });
}

}
