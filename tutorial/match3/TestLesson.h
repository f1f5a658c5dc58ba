#pragma once
#include "match3/view/TestMatch.h"
#include "triggers/TriggerSystem.h"
#include "tutorial/FarmTutorialPanel.h"
#include "tutorial/match3/Match3Lessons.h"

namespace Bramblewick::Tutorial {

// For tests and tools: a player who meets a lesson in its level and does with his finger what it shows.
//     TestLesson play({.level = 2, .seed = 1});
//     play.Meet(lesson);
//     while (play.WaitForStep())
//         play.Follow();
struct TestLesson : Match3::View::TestMatch {
    using TestMatch::TestMatch;
    FarmTutorialPanel& panel = *world.scenes.FindComponent<FarmTutorialPanel>();
    TriggerSystem& triggers = Get<TriggerSystem>();
    std::string block;

    void Meet(const MatchLesson& lesson) {
        using namespace Triggers;
        block = lesson.block;
        if (block == "tutorial_moves_bonus")
            triggers.ChangeBlockStatus("tutorial_match3_extra_move", BlockStatus::FINISHED);  // perhaps in another run
        if (lesson.level) {
            triggers.SetIntParameter(TriggerIntParameters::saga_level, lesson.level);
            triggers.NotifyEventHappened(TriggerEvents::match3_level_started);
            return;
        }
        const std::vector<std::string> animals{"sheep", "horse", "chicken", "pig", "cow"};
        auto helper = std::ranges::find_if(animals, [&](auto& name) { return block.find(name) != block.npos; });
        triggers.SetIntParameter(TriggerIntParameters::used_animal_booster, 100 + int(helper - animals.begin()));
        triggers.NotifyEventHappened(TriggerEvents::animal_booster_used);
    }
    bool IsBegun() const { return triggers.GetBlockStatus(block) == Triggers::BlockStatus::IN_PROGRESS; }
    bool IsLearnt() const { return triggers.IsBlockFinished(block); }

    // Until there is something to do; false: the lesson is over, or nothing has come for so long.
    bool WaitForStep(double limit = 20) {
        for (int i = 0; i < limit * 60; ++i) {
            auto* shown = panel.Shown();
            if (shown && shown->Mode != PanelMode::Empty) {
                Run(0.6);
                return true;
            }
            if (!shown && IsLearnt())
                return false;
            if (!panel.IsShowing() && Game().CanMove() && i > 60)
                PlayOn();  // the next step comes with a move of his own
            Frame();
        }
        return false;
    }
    void PlayOn() {
        Game().PlayHint();
        Run(0.5);
    }
    void Touch(Engine::Vec2 at) {
        for (auto phase : {Engine::PointerPhase::Down, Engine::PointerPhase::Up}) {
            Finger(phase, at);
            Frame(3);
        }
    }
    void Follow() {
        auto* shown = panel.Shown();
        if (!shown)
            return;
        auto zone = shown->InteractionMode;
        auto way = shown->HandAnimation;
        if (Has(zone, ZoneMode::Drag)) {
            Finger(Engine::PointerPhase::Down, way.front());
            for (int i = 1; i <= 4; ++i) {
                Frame(2);
                Finger(Engine::PointerPhase::Move, glm::mix(way.front(), way.back(), float(i) / 4));
            }
            Finger(Engine::PointerPhase::Up, way.back());
        } else {
            auto at = zone == ZoneMode::None ? Engine::Vec2(5, 5) : shown->InteractionZonePosition;
            Touch(at);
            if (Has(zone, ZoneMode::DoubleClick))
                Touch(at);
        }
        Run(0.5);
    }
};

}
