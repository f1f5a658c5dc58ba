#include "match3/model/GameState.h"

namespace Bramblewick::Match3 {

Resource ToResource(ChipType chip) {
    switch (chip) {
    case ChipType::Red: return Resource::Apple;
    case ChipType::Pink: return Resource::Chamomile;
    case ChipType::Orange: return Resource::Carrot;
    case ChipType::Green: return Resource::Pea;
    case ChipType::Purple: return Resource::Blueberry;
    case ChipType::Blue: return Resource::Drop;
    case ChipType::Secateurs: return Resource::Secateurs;
    case ChipType::HorseShoe: return Resource::Horseshoe;
    default: return Resource::Nothing;
    }
}

std::string LevelGoal::ToString() const {
    using Engine::ToText;
    auto what = item.type == GoalType::Chip ? ToText(item.chip)
        : item.type == GoalType::Blocker    ? ToText(item.blocker)
                                            : ToText(item.resource);
    return ToText(item.type) + "_" + what;
}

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
