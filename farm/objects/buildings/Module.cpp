#include "farm/objects/buildings/BlockerViews.h"
#include "farm/objects/buildings/Brambles.h"
#include "farm/objects/buildings/BuildingBlockerView.h"
#include "farm/objects/buildings/BuildingGraphics.h"
#include "farm/objects/buildings/BuildingHammerView.h"
#include "farm/objects/buildings/BuildingInputReader.h"
#include "farm/objects/buildings/BuildingSelectionView.h"
#include "farm/objects/buildings/GrassPatch.h"
#include "farm/objects/buildings/LandDressing.h"
#include "farm/objects/buildings/ModelParts.h"
#include "farm/objects/buildings/SlotInteractors.h"
#include "farm/objects/buildings/Trough.h"
#include "framework/core/Injectables.h"

namespace Bramblewick {

void FarmBuildingsModule(Injectables& module) {
    using namespace Farm::MapObjects::Buildings;
    module.Component<BuildingView, ClickableBuildingView, PondView, GrassPatch, BuildingBlockerView, BuildingGraphics,
        BuildingHammerView, BuildingInputReader, Brambles, PriceSign, BuildingSelectionView, BlockerFlowerView,
        BlockerFogView, BushesBuildingView, ClearableBuildingEffects, GardenAreaGraphics, PondAreaGraphics,
        DogAccessories, DogRootsAnimationRepeater, LandDressing, Trough>();
    module.Component<SlotInteractors::SlotInteractor, SlotInteractors::FeederSlotInteractor,
        SlotInteractors::PondSlotInteractor, SlotInteractors::PoolBoneEventsHandler,
        SlotInteractors::BushSlotInteractor, SlotInteractors::FlatPotSlotInteractor>();
}

}
