#include "farm/view/ui/AccessoryPanel.h"
#include "farm/view/ui/AnimalCollectionController.h"
#include "farm/view/ui/AnimalCollectionWindow.h"
#include "farm/view/ui/AnimalGestureHandler.h"
#include "farm/view/ui/AnimalInteractionIcon.h"
#include "farm/view/ui/AnimalLevelProgressIndicator.h"
#include "farm/view/ui/AnimalPanel.h"
#include "farm/view/ui/BuildingContextMenu.h"
#include "farm/view/ui/ChangeNamePanel.h"
#include "farm/view/ui/FarmPanel.h"
#include "farm/view/ui/InteractionPanel.h"
#include "farm/view/ui/InteractionZone.h"
#include "farm/view/ui/PhotographyPanel.h"
#include "farm/view/ui/PhotoWindow.h"
#include "farm/view/ui/PlayMatch3Button.h"
#include "farm/view/ui/ResourceTab.h"
#include "farm/view/ui/UIPanel.h"
#include "framework/core/Injectables.h"

namespace Bramblewick {

void FarmUiModule(Injectables& module) {
    namespace AnimalCollection = Farm::AnimalCollection;
    module.SceneObject<Farm::UI::FarmPanel>();
    module.SceneObject<Farm::UI::AnimalPanel>();
    module.SceneObject<Farm::UI::AccessoryPanel>();
    module.SceneObject<Farm::UI::InteractionPanel>();
    module.SceneObject<Farm::UI::PhotographyPanel>();
    module.Component<Farm::UI::PhotographyPanel, Farm::UI::PhotoButton, Farm::UI::PhotoWindow,
        Farm::UI::AnimalInteractionIcon, Farm::UI::InteractionZone>();
    module.Singleton<AnimalCollection::AnimalCollectionController, AnimalCollection::AnimalCollectionController,
        AnimalCollection::FullyUpgradedNotice>();
    module.SceneSingletonAsset<AnimalCollection::AnimalCollectionSettings>("AnimalCollectionSettings", "farm/base");
    module.SceneSingletonAsset<AnimalCollection::AnimalCollectionGdSettings>(
        "GameDesign/AnimalCollectionGdSettings", "farm/base_db");
    module.Component<AnimalCollection::AnimalCollectionButton, AnimalCollection::AnimalCollectionWindow,
        AnimalCollection::AnimalCollectionWindowItem, AnimalCollection::AnimalCollectionItemTutorialMark>();
    module.Component<Farm::UI::AnimalPanel, Farm::UI::AnimalGestureHandler, Farm::UI::InteractionPanel,
        Farm::UI::ChangeNamePanel, Farm::UI::AccessoryPanel, Farm::UI::AccessoryPanelButton>();
    module.SceneSingleton<Farm::UI::BuildingMenuPresses>();
    module.Component<Farm::UI::BuildingContextMenu, Farm::UI::BuildingContextMenuButton, Farm::UI::Barn::ResourceTab,
        Farm::UI::Barn::ResourceListElement>();
    module
        .Component<Farm::UI::FarmPanel, Farm::UI::UIPanel, Farm::UI::PlayMatch3Button, AnimalLevelProgressIndicator>();
}

}
