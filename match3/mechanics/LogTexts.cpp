#include "match3/mechanics/FieldModifications.h"

// What the commands say of themselves in the log, before they change anything.
namespace Bramblewick::Match3::FieldModifications {

static std::string FromTo(const Level& level, Point from, Point to) {
    return level.assets.log.Format("fromTo", level.GetChipInfo(from), level.GetChipInfo(to));
}

std::string SwapBase::GetNotifyMessage(const Level& level) const { return FromTo(level, from, to); }
std::string Swap::GetNotifyMessage(const Level& level) const { return FromTo(level, from, to); }
std::string Fall::GetNotifyMessage(const Level& level) const { return FromTo(level, from, to); }
std::string MoveOnRoadLily::GetNotifyMessage(const Level& level) const { return FromTo(level, from, to); }
std::string ActivateBonusSwap::GetNotifyMessage(const Level& level) const { return FromTo(level, from, to); }
std::string CreateCombination::GetNotifyMessage(const Level& level) const { return FromTo(level, from, to); }
std::string Spawn::GetNotifyMessage(const Level& level) const {
    return level.assets.log.Format("fromTo", level.GetChipInfo(spawnPosition, chip), targetPosition.ToString());
}
std::string AddChip::GetNotifyMessage(const Level& level) const { return level.GetChipInfo(position, chip); }
std::string DeleteMatchLine::GetNotifyMessage(const Level& level) const { return level.GetManyPointsInfo(line); }
std::string DeleteMatchLineCreatesBonus::GetNotifyMessage(const Level& level) const {
    auto others = line;
    std::erase(others, newBonusPosition);
    return level.assets.log.Format(
        "putTogether", level.GetChipInfo(newBonusPosition, newBonus), level.GetManyPointsInfo(others));
}

}
