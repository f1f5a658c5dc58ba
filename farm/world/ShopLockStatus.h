#pragma once
#include "engine/base/Reflect.h"

namespace Bramblewick::Farm::Shop {

// Why something can't be bought now. Several reasons may hold at once.
enum class ShopLockStatus : std::int32_t {
    Unlocked = 0,
    NotEnoughMoney = 1,
    NotEnoughPlace = 2,
    AlreadyBought = 4,
    Locked = 8,
    PreviousLevelWasNotBought = 16,
    BlockerWasNotUnlocked = 32,
    NoUnlockedFarm = 64,
    SoftLocked = 3,    // it will do with some stars or room
    HardLocked = 124,  // something else must come first
};
constexpr ShopLockStatus operator|(ShopLockStatus a, ShopLockStatus b) { return ShopLockStatus(int(a) | int(b)); }
constexpr bool Has(ShopLockStatus status, ShopLockStatus any) { return int(status) & int(any); }

}
