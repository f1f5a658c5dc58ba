#pragma once
#include "framework/core/BaseBehaviour.h"
#include "framework/core/BaseSettingsAsset.h"
#include "framework/core/Core.h"
#include "framework/core/TypeReference.h"
#include "tutorial/TutorialBlock.h"

namespace Bramblewick::Tutorial {

// Which lessons a scene has: assets/resources/GameDesign/FarmTutorials.json. Levels have a table: Match3Lessons.cpp.
class TutorialBlockContainer : public BaseSettingsAsset {
public:
    std::vector<TypeReference> blockTypeReferences;
    REFLECT(blockTypeReferences)
    std::vector<std::unique_ptr<TutorialBlock>> GetTutorialBlocks();  // a new one for each entry
};

// Runs the lessons of its scene. Each kind of scene has a controller of its own, which names the panel and
// calls Activate.
class TutorialController : public BaseBehaviour {
public:
    virtual FarmTutorialPanel* TutorialPanel() const { return nullptr; }
    virtual void SkipTutorial();  // all of them count as finished
    void CheckTriggers();
    COMPONENT(TutorialController, BaseBehaviour)

protected:
    void Activate(std::vector<std::unique_ptr<TutorialBlock>> blocks);
    void End(bool learnt);  // no more lessons in this scene; learnt: what becomes of those that had begun
    void OnDestroy() override { Dispose(); }
    Engine::Dependency<TriggerSystem> triggerSystem{this};
    Engine::Dependency<Core> core{this};
    std::vector<std::unique_ptr<TutorialBlock>> tutorialBlocks;

private:
    void Dispose();
    bool isActivated = false;
};

}
