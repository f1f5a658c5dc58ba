#include "tutorial/AnimatedTutorialController.h"
#include "tutorial/FarmTutorialPanel.h"
#include "tutorial/NarrativePanel.h"
#include "tutorial/NarrativeSystemController.h"
#include "tutorial/TutorialController.h"
#include "tutorial/TutorialObject.h"

namespace Bramblewick {

void TutorialModule(Injectables& module) {
    using namespace Tutorial;
    module.SingletonAsset<FlashlightSpritesSettings>("FlashlightSpritesSettings", "interface/base");
    module.SceneSingletonAsset<TutorialBlockContainer>("GameDesign/FarmTutorials", "farm/base_db", "FarmTutorials");
    module.SceneSingletonAsset<TutorialBlockContainer>("GameDesign/Match3Tutorials", "match3/base", "Match3Tutorials");
    module.SceneObject<FarmTutorialPanel>();
    module.Singleton<AnimatedTutorialController>();
    module.SingletonAsset<Narrative::NarrativeDialogueSettings>("NarrativeDialogueSettings", "narrative/base");
    module.Singleton<Narrative::NarrativeSystemController, Narrative::NarrativeEvent, Narrative::NarrativeController>();
    module.SceneObject<Narrative::NarrativePanel>();
    module.Component<Narrative::NarrativePanel, Narrative::NarrativePanelCharacter>();
    module.Component<FarmTutorialPanel, TutorialInteractionZone, TutorialBlackBlocker, CellsLight, TutorialArrows,
        TutorialHand, TutorialObject, TutorialObjectContainer>();
}

}
