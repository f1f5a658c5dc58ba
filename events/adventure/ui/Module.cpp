/*
 * Registers the adventure's interface with the injection container. Settings come first with the
 * paths of their assets, then the source of films, the objects found in the scene and last the
 * component classes. Several panels are named twice, as scene objects and as components.
 */
#include "events/adventure/ui/AdventureHud.h"
#include "events/adventure/ui/AdventureMatch3LevelButton.h"
#include "events/adventure/ui/AdventureShopPanel.h"
#include "events/adventure/ui/AdventureWindows.h"
#include "events/adventure/ui/AnimatedTutorials.h"
#include "events/adventure/ui/GoToAdventurePanel.h"
#include "events/adventure/ui/StageRewardBubbles.h"
#include "framework/core/Injectables.h"

namespace Bramblewick {

void AdventureUiModule(Injectables& module) {
    using namespace Events;
    module.SingletonAsset<AdventureUISettings>("GameDesign/AdventureUISettings");
    module.SceneSingletonAsset<AdventureRewardGraphicsSettings>("Graphics/AdventureRewardGraphics");
    module.SceneSingletonAsset<AdventureAnimatedTutorialsSettings>("GameDesign/AdventureAnimatedTutorials");
    // The second type is the interface under which the tutorial code can ask for the films without
    // knowing the adventure.
    module.Singleton<AdventureFilms, Tutorial::AnimatedTutorialSource>();
    module.SceneObject<GoToAdventurePanelBehaviour, GoToEventPanel>();
    module.SceneObject<AdventurePanel>();
    module.SceneObject<AdventureShopButton>();
    module.SceneObject<AdventureCurrencyPanel>();
    // ShopPanel is repeated so that it is registered under its own type as well as under its base.
    module.SceneObject<ShopPanel, ShopPanel, Farm::UI::BaseShopPanel>();
    module.SceneObject<PopupOverlay>();
    module.SceneObject<PopupRewardsOverlay>();
    module.Component<GoToAdventureWindow, AdventureFinishWindow, AdventureProgressRollbackWindow>();
    module.Component<GoToAdventurePanelBehaviour, AdventureCanvas, AdventurePanel, AdventureCurrencyPanel,
        AdventureTimerPanel, AdventureMatch3LevelButton, AdventureShopButton, ShopPanel, PopupOverlay,
        PopupRewardsOverlay, StageRewardPopupElementBehaviour>();
}

}
