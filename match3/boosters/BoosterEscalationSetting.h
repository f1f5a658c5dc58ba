#pragma once
#include "framework/core/BaseSettingsAsset.h"
#include "kinds/BoosterType.h"

namespace Bramblewick::Match3 {

// What a player who is out of moves may buy to play on.
struct BoosterEscalationPack {
    std::vector<BoosterType> elements;  // applied at once
    int attempt = 1;                    // from which offer in this level on
    int price = 0;                      // diamonds
    REFLECT(elements, attempt, price)
};

class BoosterEscalationSetting
    : public BaseSettingsAsset {  // assets/resources/GameDesign/BoosterEscalationSetting.json
public:
    std::vector<BoosterEscalationPack> boosterEscalationPacks;
    REFLECT(boosterEscalationPacks)
    // The last in the list that the attempt, counted from 1, has reached; else the first.
    const BoosterEscalationPack& GetBoosterEscalationPack(int attempt) const;
};

}
