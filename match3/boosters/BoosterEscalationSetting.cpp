/*
 * Chooses what is offered to a player who plays on, by the number of the offer.
 */
#include "match3/boosters/BoosterEscalationSetting.h"
#include "framework/core/Check.h"

namespace Bramblewick::Match3 {

const BoosterEscalationPack& BoosterEscalationSetting::GetBoosterEscalationPack(int attempt) const {
    Check::False(boosterEscalationPacks.empty(), "There is no pack to play on with");
    auto* best = &boosterEscalationPacks.front();
    // Later matches overwrite earlier ones, so packs belong in ascending order: with attempts 1, 2
    // and 4, attempt 3 gets the second.
    for (auto& pack : boosterEscalationPacks)
        if (pack.attempt <= attempt)
            best = &pack;
    return *best;
}

}
