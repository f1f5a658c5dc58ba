#pragma once
#include "farm/world/BuildingSettings.h"
#include "farm/world/FarmControllers.h"
#include "farm/world/terrain/GridObjects.h"
#include "framework/core/BaseBehaviour.h"
#include "framework/core/Offered.h"
#include "framework/core/Reference.h"
#include "framework/core/SceneObjectPool.h"

namespace Engine {
struct PointerEvent;
}
namespace Bramblewick::Narrative {
class NarrativeEvent;
}
namespace Bramblewick::Farm {
class UpgradeBuildingHandler;
namespace Terrain {
class TerrainGrid;
}

namespace MapObjects::Buildings {

class BuildingGraphics;
class BuildingInputReader;
class LandDressing;

// One building of the farm. It shows its controller's skin, exchanges the model when that changes, and tells of taps.
class BuildingView : public BaseBehaviour, public Terrain::GridBuilding, public PooledObject {
public:
    Engine::Event<> OnUpgradeStarted, OnUpgradeFinished;
    Engine::Event<BuildingView&> OnPlaceUpgradeBuilding;  // what it covers may have changed
    Engine::Event<BuildingView&, Engine::PointerEvent&> OnClicked;

    virtual void Activate(Info::BuildingController& newController);
    void InitAsProxy(const Info::BuildingState& info);  // while a place is looked for
    virtual void PlayClickAction(Callback<> onComplete, Callback<> onStart);
    virtual void UpdateView() {}
    void SetOutlineActive(bool active);
    bool IsReadyToUpgrade() const;
    void CheckUpgradePossibility() {}
    void SetSelectionState(bool, bool) {}

    Info::BuildingController* Controller() const { return controller.get(); }
    BuildingGraphics* Graphics() const { return graphics.get(); }
    const std::string& Area() const { return data->Area; }
    bool IsClearable() const { return data && data->IsClearable; }
    bool IsUpgradable() const { return data && data->IsUpgradable; }
    bool IsClickable() const { return isClickable; }
    bool HasNextSkin() const;

    // ---- as the ground sees it ----
    Engine::Vec3 Position() const override { return object().WorldPosition(); }
    Point Size() const override { return data ? data->size : Point{1, 1}; }
    const std::vector<Point>& LockedPoints() const override;
    const Info::BuildingState& Info() const override { return *info; }
    void MoveTo(Point buildingCell) override;

    void OnGetFromObjectPool() override {}
    void OnPutIntoObjectPool() override;
    COMPONENT(BuildingView, BaseBehaviour, PooledObject)
protected:
    bool isClickable = true;

private:
    void ShowModel(const std::string& skin);
    void ChangeSkin(const std::string& skin, Callback<> onComplete);
    std::vector<LandDressing*> Lands() const;
    void Upgraded(const Callback<>& onComplete);
    void FreeSlots();  // animals don't go with the model that they use
    void SetInputSubscription(bool subscribe);
    void SetInputReaders();
    void UpdatePosition();
    void BlockWalkers();

    Engine::Ptr<Info::BuildingController> controller;
    Engine::Ptr<BuildingGraphics> graphics;
    const Info::BuildingState* info = nullptr;
    const Settings::FarmBuildingSettings::BuildingData* data = nullptr;
    std::shared_ptr<const Settings::FarmBuildingSettingsGraphicsItem> pictures;
    std::vector<Engine::Ptr<BuildingInputReader>> inputReaders;
    int unfinished = 0;  // of the two animations of an upgrade

    Reference<Settings::FarmBuildingSettings> buildingSettings{this};
    Reference<Terrain::TerrainGrid> terrain{this};
    Dependency<SceneObjectPool> objectPool{this};
    Dependency<UpgradeBuildingHandler> upgradeBuildingHandler{this, "MyFarm"};
    Offered<Narrative::NarrativeEvent> narrativeEvent{this};
};

// Taps are told, but it doesn't move.
class ClickableBuildingView : public BuildingView {
public:
    bool Disabled = false;
    void PlayClickAction(Callback<>, Callback<>) override {}
    COMPONENT(ClickableBuildingView, BuildingView)
    REFLECT(Disabled)
};

class PondView : public BuildingView {
public:
    COMPONENT(PondView, BuildingView)
};

}
}
