#pragma once
#include "framework/core/Reference.h"
#include "triggers/TriggerSystem.h"
#include "tutorial/TutorialBuilder.h"
#include <set>

namespace Engine {
class Camera;
}

namespace Bramblewick::Tutorial {

// The script of one lesson: steps that wait for triggers of the block with the same key. How to write
// one: README.md here, and that of tutorial/farm.
//     class SwapLesson : public TutorialBlock {
//         void InitImpl() override {
//             CheckIfActive(BlockId = "tutorial_swap");
//             InitializeSteps({{[this](const std::string& text, Callback<> dispose) {
//                 Popup().SetKey(text).SetOnClose(dispose).Show();
//             }}});
//         }
//     };
class TutorialBlock : public Object {
public:
    // stringId: of the step's words. dispose: to be called when the step is over.
    using StepActivation = std::function<void(const std::string& stringId, Callback<> dispose)>;
    struct Step {
        StepActivation activate;
        float delay = 0;            // seconds behind an empty panel before it begins
        std::string name = {};      // of its trigger; empty: BlockId_INDEX
        std::string stringId = {};  // empty: the same
    };
    static constexpr float DefaultMatchStartDelay = 2.5f;

    void Init();
    void CheckTriggers() {  // activates the steps whose triggers are ready
        if (isActive)
            CheckTriggersImpl();
    }
    virtual void OnDestroy();  // the scene goes
    // What was begun isn't learnt: this scene hears no more of it, the next begins it anew.
    void BreakOff();
    void Finish();  // it counts as learnt
    bool IsInProgress() const;

    std::string BlockId;  // key of its block in the trigger database
    bool IsBlockFinished = false;

protected:
    virtual void InitImpl() = 0;  // sets BlockId, asks CheckIfActive, adds the steps
    virtual void CheckTriggersImpl();

    void CheckIfActive(const std::string& block);
    void InitializeSteps(std::vector<Step> steps);
    void InitializeSteps(const std::string& prefix,
        std::vector<StepActivation> activations);                             // triggers PREFIX_INDEX
    RoutineHandle DoAfterDelay(float seconds, std::function<void()> action);  // never inside the call

    void AskAgain() { asksAgain = true; }  // called by a step that can't begin yet: it is asked again soon
    virtual void CleanUp() {}              // takes back what the lesson has changed in its scene
    TutorialBuilder Popup();               // what can't be shown breaks the lesson off
    FarmTutorialPanel& tutorialPanel() const { return *tutorialPanelRef; }
    void ShowEmptyPanel();  // takes all fingers while a step waits
    void ClearTutorialPanel();

    // Of the screen, in pixels.
    Vec2 GameSize() const;
    Vec2 ScreenCenter() const { return GameSize() * 0.5f; }
    Vec2 DefaultPopupPosition() const { return GameSize() * Vec2(0.5f, 0.25f); }

    std::vector<Step> Steps;
    bool isActive = false;
    bool AutomaticStatusControl = true;  // the block begins with the first step and is finished after the last
    Dependency<TriggerSystem> triggerSystem{this};
    Reference<FarmTutorialPanel> tutorialPanelRef{this};

private:
    std::string TriggerOf(std::size_t index) const;
    void Activate(std::size_t index);
    void Begin(const Step& step, const std::string& stringId, const Callback<>& dispose);
    std::set<std::string> underWay;  // triggers of steps that have begun and aren't disposed of
    bool asksAgain = false;
};

}
