#pragma once
#include "match3/mechanics/Delays.h"
#include "match3/mechanics/ProcessInfo.h"
#include "match3/model/Field.h"
#include "match3/model/Match3Settings.h"
#include "match3/model/Services.h"
#include "match3/model/ViewController.h"

namespace Bramblewick::Match3 {

class PositionMechanicsBox;
class Match3GameController;

// Counts what is collected against the goals, and tells how it flies to the HUD.
class GoalController {
public:
    explicit GoalController(struct Level& level) : level(level) {}
    GoalViewData CheckChipGoal(BaseChip chip);
    GoalViewData CheckGoal(GoalType type);
    unsigned CheckBlockerGoal(BlockerType blocker);  // the goals that count it, as bits: for ShowBlockerGoal
    void ShowBlockerGoal(unsigned goals);            // when the blocker is seen to break
    void Apply(const GoalViewData& data);            // its flight has landed
private:
    GoalViewData Collect(int index);
    Level& level;
};

// All that the rules of one running level share, and the one way to change its board: a command changes the model at
// once, hurts other cells through `damage`, and asks the view to show it. Its callbacks end what it began.
//
//     struct Fall { Point from, to; Delays delays; void Modify(Level& level); };
//     level.Modify(Fall{from, to});
struct Level {
    Level(
        const StageSettings& stage, const Match3Assets& assets, Engine::Random& random, const LevelServices& services);
    ~Level();

    const StageSettings& stage;
    const Match3Assets& assets;
    const Match3Settings& settings;
    const AnimationDurationSettings& durations;
    Engine::Random& random;

private:
    struct Nobody;
    std::unique_ptr<Nobody> nobody;

public:
    Match3UIController& ui;  // always there: one that does nothing, if need be
    Match3InputController& input;
    LevelSounds& sounds;
    Match3Dogs& dogs;
    LevelListener& listener;
    LevelBoosters& boosters;

    Match3::Field field;
    GameState state;
    Timeline timeline;  // after the field: its callbacks hold chips
    ViewController view;
    GoalController goals{*this};
    int matchCount = 0;  // of this cascade
    std::unique_ptr<PositionMechanicsBox> damage;
    Match3GameController* controller = nullptr;

    template <class C> void Modify(C command) {
        Touch();
        if (assets.log.enabled) [[unlikely]] {
            if constexpr (requires { command.GetNotifyMessage(*this); })
                Notify(Engine::typeId<C>.ShortName(), [&] { return command.GetNotifyMessage(*this); });
            else
                Notify(Engine::typeId<C>.ShortName(), [] { return std::string(); });
        }
        command.Modify(*this);
    }
    // Something has changed, or will with time alone: the next tick has to look. Ticks are skipped while nothing does.
    void Touch() { ++timeline.events; }
    // The command starts when its cause reaches it.
    template <class C> void Modify(const Delays& cause, C command) {
        command.delays += cause;
        Modify(std::move(command));
    }
    void ProcessPosition(const Delays& cause, Point position, ProcessInfo info);  // hurts what is there
    std::function<void(const std::string&)>
        onLog;  // warnings of the rules, and the commands that the log settings name
    void Warn(const std::string& text) const {
        if (onLog)
            onLog(text);
    }

    // ---- texts for the log ----
    std::string GetChipInfo(Point p) const;  // of the chip that is there, with its state
    std::string GetChipInfo(Point p, BaseChip chip) const;
    std::string GetFromToInfo(Point from, Point to) const;
    std::string GetManyPointsInfo(const std::vector<Point>& points) const;
    // Only if the log settings name the command.
    void Notify(std::string_view command, const std::function<std::string()>& message) const;
};

}
