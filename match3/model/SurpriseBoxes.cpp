#include "match3/model/SurpriseBoxes.h"
#include "match3/model/Field.h"

namespace Bramblewick::Match3 {

int GetIndexByWeight(Engine::Random& random, const std::vector<int>& weights) {
    int sum = 0;
    for (int w : weights)
        sum += w;
    int r = random.Range(0, sum + 1);
    for (int i = 0; i < int(weights.size()); ++i) {
        if (weights[i] >= r)
            return i;
        r -= weights[i];
    }
    return -1;
}

void SurpriseBoxHandler::ApplyData(Field& field, Engine::Random& random) {
    std::vector<Point> boxes;
    field.ForEach([&](Point p, const Chip&, const Cell& cell) {
        if (cell.Blocker.IsTypeOf(BlockerType::SurpriseBox))
            boxes.push_back(p);
    });
    std::vector<int> weights;
    int sum = 0;
    for (auto& p : settings.bonusPossibilities) {
        weights.push_back(p.possibility);
        sum += p.possibility;
    }
    std::size_t given = 0, left = boxes.size();
    for (Point box : boxes) {
        SurpriseBoxAction action{SurpriseBoxActionType::None, ChipType::None, ChipBonusType::None};
        std::size_t actions = settings.actions.size() - given;
        if (actions && (actions >= left || random.Coin()))
            action = settings.actions[given++];
        else if (sum >= 1)
            action = {SurpriseBoxActionType::BonusChip, ChipType::Colorless,
                settings.bonusPossibilities[std::size_t(GetIndexByWeight(random, weights))].type};
        field.Cells.Change(box).Blocker.SurpriseBox = action;
        --left;
    }
}

Point SurpriseBoxHandler::SelectPoint(const Field& field, const std::vector<Point>& candidates, ChipType goal) const {
    std::vector<Point> plain, wanted, bonuses;
    for (Point p : candidates) {
        if (!field.Contains(p))
            continue;
        auto& chip = field.Chips[p];
        auto& cell = field.Cells[p];
        if (cell.IsHole || cell.HasBlocker() || cell.HasContainer() || !chip.IsAllowState() ||
            !chip.IsRemovableByExplosion() || !chip.IsBonusInactive() || chip.HasBarrier() || !chip.IsReplaceable())
            continue;
        (chip.IsBonus() ? bonuses : chip.Type() == goal && goal != ChipType::None ? wanted : plain).push_back(p);
    }
    auto& best = !plain.empty() ? plain : !wanted.empty() ? wanted : bonuses;
    return best.empty() ? Point::Default : field.random.Pick(best);
}

}
