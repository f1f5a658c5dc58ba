#pragma once
#include "engine/base/Object.h"
#include "engine/base/Reflect.h"
#include "framework/core/Names.h"
#include "kinds/BoosterType.h"

namespace Bramblewick {

// The kinds of things that the game gives away. The names are stored and must not change.
enum class ItemType : std::int32_t {
    None = 0,  // an empty place in a list
    Coin = 1,  // diamonds
    Star = 2,
    Button = 3,  // the event's own money
    DeleteChip = 4,
    SwapChips = 5,
    ColorBomb = 6,
    PassiveLineBombs = 7,
    PassiveAOEBombs = 8,
    PassiveColorBombs = 9,
    Heart = 10,
    InfinityHeart = 11,  // its count is a time in seconds
    AnimalBoosterCooldownClock = 12
};
ENUM(ItemType, None, Coin, Star, Button, DeleteChip, SwapChips, ColorBomb, PassiveLineBombs, PassiveAOEBombs,
    PassiveColorBombs, Heart, InfinityHeart, AnimalBoosterCooldownClock)

constexpr bool IsBooster(ItemType type) { return type >= ItemType::DeleteChip && type <= ItemType::PassiveColorBombs; }

constexpr Match3::BoosterType ConvertToBoosterType(ItemType type) {
    return IsBooster(type) ? Match3::BoosterType(int(type) - 3) : Match3::BoosterType::None;
}
constexpr ItemType ConvertToItemType(Match3::BoosterType type) {
    auto item = ItemType(int(type) + 3);
    return IsBooster(item) ? item : ItemType::None;
}

struct RewardItem {
    ItemType Type{};
    std::int32_t Count = 0;
    REFLECT(Type, Count)
};

// Gives reward items to the player. Each room that keeps a kind of goods enters in OnInjected how it is
// credited:
//     rewards->AddEnroll(ItemType::Star, this, [this](auto& item, auto&, bool) { AddStars(item.Count); });
class IRewardProvider {
public:
    // location: where the player got it, for the reports ("bank", "dailybonus").
    // updateUI: false leaves the shown number of diamonds as it is, until a flying reward has arrived.
    using Enroll = std::function<void(const RewardItem& item, const std::string& location, bool updateUI)>;

    virtual void AddEnroll(ItemType type, const Object* owner, Enroll enroll) = 0;  // the last one holds
    virtual std::vector<RewardItem> GetNonEmptyRewards(const std::vector<RewardItem>& rewards) const = 0;
    virtual void EnrollRewards(const std::vector<RewardItem>& rewards, const std::string& location, bool updateUI) = 0;
    virtual void EnrollReward(const RewardItem& reward, const std::string& location, bool updateUI) = 0;

protected:
    ~IRewardProvider() = default;
};

}
