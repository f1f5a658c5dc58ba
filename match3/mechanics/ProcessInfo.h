#pragma once
#include "kinds/BoosterType.h"
#include "match3/model/Chip.h"

namespace Bramblewick::Match3 {

enum class ProcessType : std::uint8_t { None = 0, Chip = 1, Tile = 2, Blocker = 4, Container = 8 };

// What a hit is: where it comes from, how strong it is, and which layers it may still reach.
struct ProcessInfo {
    Point InstigatorPoint = Point::Default, CombinationPoint = Point::Default;
    BaseChip InstigatorChip, CombinationChip;
    BoosterType BoosterType = BoosterType::Moves;
    bool Booster = false;
    std::int8_t BlockerDamage = 1, TileDamage = 1, ContainerDamage = 1;  // layers; negative: all that is left
    bool Finished = false;                                               // nothing more may be hurt here
    std::optional<ChipType> Beside;  // it comes from a neighbour: the colour that lay free there; None: no chip
    bool Ordered = true;  // whatever is met first, up to the chip and one layer; else exactly the layers of the mask

    static ProcessInfo Empty() { return {}; }
    static ProcessInfo NotOrdered(std::initializer_list<ProcessType> types) {
        ProcessInfo info;
        info.Ordered = false;
        for (auto t : types)
            info.mask |= std::uint8_t(t);
        return info;
    }
    static ProcessInfo GetBoosterInfo(Match3::BoosterType type, std::initializer_list<ProcessType> types) {
        auto info = NotOrdered(types);
        info.Booster = true;
        info.BoosterType = type;
        return info;
    }
    bool IsBonus() const { return InstigatorChip.IsBonus() || CombinationChip.IsBonus(); }
    bool IsAnimalBooster() const { return Match3::IsAnimalBooster(BoosterType); }
    bool WouldBlockerBreak(int value) const { return BlockerDamage < 0 || value - BlockerDamage < 1; }
    void AddProcess(ProcessType t) {
        Ordered = false;
        mask |= std::uint8_t(t);
    }
    bool HasProcess(ProcessType t) const { return mask & std::uint8_t(t); }
    void CommitProcess(ProcessType t) {  // a layer has taken the hit
        if (Ordered) {
            mask |= std::uint8_t(t);
            Finished |= (mask & 1) && mask >= 2;
        } else {
            mask &= std::uint8_t(~unsigned(t));
            Finished |= !mask;
        }
    }

private:
    std::uint8_t mask = 0;  // ordered: the layers already hit; else those still to hit
};

}
