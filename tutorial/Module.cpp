#include "tutorial/FarmTutorialPanel.h"
#include "tutorial/Match3MovesBlock.h"
#include "tutorial/Match3TutorialController.h"
#include "tutorial/NarrativePanel.h"
#include "tutorial/NarrativeSystemController.h"
#include "tutorial/TutorialObject.h"

namespace Bramblewick {

void TutorialModule(Injectables& module) {
    using namespace Tutorial;
    module.SingletonAsset<FlashlightSpritesSettings>("FlashlightSpritesSettings", "interface/base");
    module.SceneSingletonAsset<TutorialBlockContainer>("GameDesign/FarmTutorials", "farm/base_db", "FarmTutorials");
    module.SceneSingletonAsset<TutorialBlockContainer>("GameDesign/Match3Tutorials", "match3/base", "Match3Tutorials");
    module.SceneObject<FarmTutorialPanel>();
    module.SceneObject<Match3TutorialController>();
    module.Singleton<AnimatedTutorialController>();
    module.Singleton<Match3Tutorials, LevelTutorials>();
    module.Component<Match3TutorialController>();
    module.Record<Match3MovesBlock, TutorialBlock>();
    module.SingletonAsset<Narrative::NarrativeDialogueSettings>("NarrativeDialogueSettings", "narrative/base");
    module.Singleton<Narrative::NarrativeSystemController, Narrative::NarrativeEvent, Narrative::NarrativeController>();
    module.SceneObject<Narrative::NarrativePanel>();
    module.Component<Narrative::NarrativePanel, Narrative::NarrativePanelCharacter>();
    module.Component<FarmTutorialPanel, TutorialInteractionZone, TutorialBlackBlocker, TutorialArrows, TutorialHand,
        TutorialObject, TutorialObjectContainer>();
}

}
