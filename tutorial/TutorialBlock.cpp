#include "tutorial/TutorialBlock.h"
#include "framework/core/Log.h"
#include "tutorial/FarmTutorialPanel.h"
#include "ui/elements/CameraUtils.h"

namespace Bramblewick::Tutorial {

using Triggers::BlockStatus;

void TutorialBlock::Init() {
    gameSize = CameraUtils::GetGameSize(world());
    InitImpl();
}

void TutorialBlock::CheckIfActive(const std::string& block) {
    isActive = triggerSystem->HasBlock(block) && triggerSystem->IsBlockActive(block);
}

void TutorialBlock::InitializeSteps(std::vector<Step> steps) {
    for (auto& step : steps)
        Steps.push_back(std::move(step));
}

void TutorialBlock::InitializeSteps(const std::string& prefix, std::vector<StepActivation> activations) {
    for (std::size_t i = 0; i < activations.size(); ++i)
        Steps.push_back({std::move(activations[i]), 0, prefix + "_" + std::to_string(i), ""});
}

static Engine::Routine Delayed(float seconds, std::function<void()> action) {
    co_await Engine::NextFrame{};
    co_await Engine::Seconds{seconds};
    if (action)
        action();
}

RoutineHandle TutorialBlock::DoAfterDelay(float seconds, std::function<void()> action) {
    return StartRoutine(Delayed(seconds, std::move(action)));
}

void TutorialBlock::OnDestroy() { StopAllRoutines(); }

void TutorialBlock::ShowEmptyPanel() { tutorialPanel().CreateBuilder().SetMode(PanelMode::Empty).Show(); }
void TutorialBlock::ClearTutorialPanel() { tutorialPanel().Hide(true); }

void TutorialBlock::CheckTriggersImpl() {
    for (std::size_t i = 0; i < Steps.size(); ++i) {  // a step may add others
        auto name = Steps[i].name.empty() ? BlockId + "_" + std::to_string(i) : Steps[i].name;
        if (triggerSystem->IsTriggerReady(name))
            Activate(i);
    }
}

void TutorialBlock::Activate(std::size_t index) {
    auto step = Steps[index];
    auto usual = BlockId + "_" + std::to_string(index);
    auto trigger = step.name.empty() ? usual : step.name;
    bool last = AutomaticStatusControl && index + 1 == Steps.size();
    if (AutomaticStatusControl && index == 0)
        triggerSystem->ChangeBlockStatus(BlockId, BlockStatus::IN_PROGRESS);
    Callback<> dispose(this, [this, trigger, last] {
        triggerSystem->DisposeTrigger(trigger);
        if (!last)
            return;
        IsBlockFinished = true;
        triggerSystem->ChangeBlockStatus(BlockId, BlockStatus::FINISHED);
    });
    auto words = step.stringId.empty() ? usual : step.stringId;
    if (step.delay <= 0)
        return Begin(step, words, dispose);
    ShowEmptyPanel();
    DoAfterDelay(step.delay, [this, step, words, dispose] {
        ClearTutorialPanel();
        Begin(step, words, dispose);
    });
}

// A step that fails is over: the game must not wait for it.
void TutorialBlock::Begin(const Step& step, const std::string& stringId, const Callback<>& dispose) {
    try {
        step.activate(stringId, dispose);
    } catch (const std::exception& error) {
        Log::Error("The lesson " + BlockId + " is ended: " + error.what());
        dispose();
    }
}

}
