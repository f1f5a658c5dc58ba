/*
 * Registers the farm tutorial with the injection container: one controller as a component, then a
 * series of lesson types, each recorded against the shared TutorialBlock type. A lesson gets no
 * entry from this function unless it is listed in it, either on its own line or in a Lessons pack.
 */
#include "tutorial/farm/AdventureLessons.h"
#include "tutorial/farm/AnimalInteractions.h"
#include "tutorial/farm/CareLessons.h"
#include "tutorial/farm/FarmTutorialController.h"
#include "tutorial/farm/FeatureLessons.h"
#include "tutorial/farm/FirstStart.h"
#include "tutorial/farm/HelperLessons.h"
#include "tutorial/farm/Progress.h"

namespace Bramblewick {

// The fold over the comma operator makes one Record call per type, left to right, so list order is
// registration order; Lessons<A, B>(module) records A, then B. An empty pack compiles and does
// nothing.
template <class... Lesson> static void Lessons(Injectables& module) {
    (module.Record<Lesson, Tutorial::TutorialBlock>(), ...);
}

void FarmTutorialModule(Injectables& module) {
    using namespace Tutorial;
    module.Component<FarmTutorialController>();
    module.Record<CalendarWindowBlock, TutorialBlock>();
    module.Record<FreeAccessoryBlock, TutorialBlock>();
    module.Record<AnimalAccessoryChangeBlock, TutorialBlock>();
    module.Record<EventEnterBlock, TutorialBlock>();
    module.Record<AnimalCollectionBlock, TutorialBlock>();
    module.Record<BoosterThreeLinesBlock, TutorialBlock>();
    module.Record<BoosterThreeBombsBlock, TutorialBlock>();
    module.Record<BoosterThreeColorBombsBlock, TutorialBlock>();
    module.Record<AnimalBoosterSelectBlock, TutorialBlock>();
    module.Record<AnimalBoosterCooldownBlock, TutorialBlock>();
    // Recorded under TutorialBlock like its neighbours, although its name lacks the Block suffix.
    module.Record<AnimalInteractions, TutorialBlock>();
    module.Record<AnimalInteractionReminderBlock, TutorialBlock>();
    module.Record<DynamicTutorialsBlock, TutorialBlock>();
    module.Record<AdventureAboutBlock, TutorialBlock>();
    module.Record<AdventureShopButtonBlock, TutorialBlock>();
    module.Record<AdventureBuyAnimalBlock, TutorialBlock>();
    module.Record<AdventureShopPanelBlock, TutorialBlock>();
    Lessons<GameStartBlock, FirstAnimalBuyBlock, ClickMatch3ButtonAfterBuyBlock, FeedAnimalBlock, PointToFeedBlock,
        ClickMatch3ButtonAfterFeedBlock, ClickMatch3ButtonAfterUnlockBlock>(module);
    Lessons<FeedSecondAnimalBlock, BillboardAfterFeedSecondBlock, UnlockMainAreaBlock, UpgradeBuildingBlock,
        UpgradeBuildingLastStageBlock, ClearBlockerTutorial>(module);
}

}
