#pragma once
#include "framework/core/BaseSettingsAsset.h"
#include "kinds/BoosterType.h"

namespace Bramblewick::Match3 {

// What is sold in packs. The numbers are those of the boosters of the same name.
enum class BoosterPackType : std::int32_t {
    Moves,
    DeleteChip,
    SwapChips,
    ColorBomb,
    PassiveLineBombs,
    PassiveAOEBombs,
    PassiveColorBombs
};
ENUM(BoosterPackType, Moves, DeleteChip, SwapChips, ColorBomb, PassiveLineBombs, PassiveAOEBombs, PassiveColorBombs)

constexpr BoosterType ToBooster(BoosterPackType type) { return BoosterType(int(type)); }

struct BoosterPack {
    struct Content {
        BoosterType type{};
        std::int32_t count = 0;
        REFLECT(type, count)
    };
    BoosterPackType type{};
    std::int32_t price = 0;        // diamonds
    std::int32_t unlockLevel = 1;  // of the saga, from which levels offer the booster
    Content booster;
    REFLECT(type, price, unlockLevel, booster)
};

class BoosterShopSettings : public BaseSettingsAsset {  // assets/resources/GameDesign/BoosterShopSettings.json
public:
    std::vector<BoosterPack> boosterPacks;  // each type once
    REFLECT(boosterPacks)

    const BoosterPack& GetBoosterPack(BoosterPackType type) const;        // throws when there is none
    BoosterPackType GetBoosterSimplePackType(BoosterType booster) const;  // the same
};

}
