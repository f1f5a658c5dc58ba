#include "match3/model/GameState.h"

namespace Bramblewick::Match3 {

GameState::GameState(int m, const std::vector<GoalItem>& goals) : moves(m) {
    for (auto& g : goals)
        AllGoals.emplace_back(g);
}

void GameState::SetMoves(int value) {
    if (value < moves)
        noMoveDone = false;
    int old = std::exchange(moves, std::max(0, value));
    if (usedMoves <= 0)
        onLevelStarted();
    usedMoves += old - moves;
}

bool GameState::AllGoalsComplete() const {
    return std::all_of(AllGoals.begin(), AllGoals.end(), [](auto& g) { return g.Achieved(); });
}
void GameState::GameWin() {
    for (auto& g : AllGoals)
        g.Update(g.Remainder());
}

const LevelGoal* GameState::GetGoal(GoalType type) const {
    for (auto& g : AllGoals)
        if (g.Type() == type)
            return &g;
    return nullptr;
}
Resource GameState::GetGoalResource(GoalType type) const {
    auto* g = GetGoal(type);
    return g ? g->Resource() : Resource::Nothing;
}
ChipType GameState::GetGoalChipType() const {
    auto* g = GetGoal(GoalType::Chip);
    return g ? g->ChipType() : ChipType::None;
}

std::vector<ChipType> GameState::GetGoalChipTypes() const {
    std::vector<ChipType> all;
    for (auto& g : AllGoals)
        if (g.Type() == GoalType::Chip)
            all.push_back(g.ChipType());
    return all;
}
bool GameState::DoesHasChipGoalOfType(ChipType type) const {
    for (auto& g : AllGoals)
        if (g.Type() == GoalType::Chip && g.ChipType() == type)
            return true;
    return false;
}
std::map<std::string, float> GameState::GetGoalsProgressInfo() const {
    std::map<std::string, float> all;
    for (auto& g : AllGoals)
        all.emplace(g.ToString(), g.Progress());
    return all;
}

}
