#pragma once
#include "engine/base/Event.h"
#include "match3/model/Goals.h"
#include <map>

namespace Bramblewick::Match3 {

// The score of a running level: moves, goals, and the rule that decides its end.
class GameState : public Engine::Object {
public:
    GameState(int moves, const std::vector<GoalItem>& goals);

    int Moves() const { return moves; }
    void SetMoves(int value);                     // never below 0; counts the used ones
    void AddMoves(int count) { moves += count; }  // a gift: it neither counts as used nor begins the level
    int UsedMoves() const { return usedMoves; }
    bool NoMoveDone() const { return noMoveDone; }
    bool BoosterUsed = false;  // by hand: it costs no move
    bool ForceLose = false;

    std::vector<LevelGoal> AllGoals;
    bool AllGoalsComplete() const;
    bool Win() const { return !ForceLose && AllGoalsComplete(); }
    bool Lose() const { return ForceLose || (moves == 0 && !AllGoalsComplete()); }
    bool Finished() const { return ForceLose || AllGoalsComplete() || moves == 0; }
    void GameWin();  // fills every goal
    void GameLose(bool force) {
        SetMoves(0);
        ForceLose = force;
    }

    const LevelGoal* GetGoal(GoalType type) const;  // the first of its kind, or nullptr
    Resource GetGoalResource(GoalType type) const;
    ChipType GetGoalChipType() const;  // of the first chip goal; None
    std::vector<ChipType> GetGoalChipTypes() const;
    bool DoesHasChipGoalOfType(ChipType type) const;
    std::map<std::string, float> GetGoalsProgressInfo() const;

    Engine::Event<> onLevelStarted;                        // at changes of the moves before the first move is used up
    Engine::Event<int, int> OnCollectGoal, OnDestroyGoal;  // goal index, delta
private:
    int moves, usedMoves = 0;
    bool noMoveDone = true;
};

}
