#pragma once
#include "engine/base/Math.h"
#include "kinds/Resource.h"
#include "match3/model/Cell.h"

namespace Bramblewick::Match3 {

using Wishes::Resource;

enum class GoalType : int { None = 0, Chip = 1, DropItem = 2, HiddenObject = 4, FieldResource = 8, Blocker = 16 };
ENUM(GoalType, None, Chip, DropItem, HiddenObject, FieldResource, Blocker)

// One goal as the level tells it: a chip goal names its chip, a blocker goal its blocker, the others their resource.
struct GoalItem {
    GoalType type = GoalType::None;
    int target = 1;
    ChipType chip = ChipType::None;
    BlockerType blocker = BlockerType::None;
    Resource resource = Resource::Nothing;
    REFLECT(type, target, chip, blocker, resource)
};

Resource ToResource(ChipType chip);  // Red -> Apple …; Nothing for what is no crop

// One goal of the running level with its count.
class LevelGoal {
public:
    explicit LevelGoal(const GoalItem& item) : item(item) {}
    const GoalItem& Item() const { return item; }
    GoalType Type() const { return item.type; }
    Match3::ChipType ChipType() const { return item.chip; }
    Match3::BlockerType BlockerType() const { return item.blocker; }
    Match3::Resource Resource() const { return item.type == GoalType::Chip ? ToResource(item.chip) : item.resource; }
    int Target() const { return item.target; }
    int Done() const { return done; }
    int Remainder() const { return item.target - done; }
    float Progress() const { return float(done) / float(item.target); }
    bool Achieved() const { return done >= item.target; }
    void Update(int delta) { done = std::clamp(done + delta, 0, item.target); }
    std::string ToString() const;  // "Chip_Red": its name in reports
private:
    GoalItem item;
    int done = 0;
};

// How a collected item flies to the HUD. Apply runs when it lands.
struct GoalViewData {
    int Spot = -1;  // index of the goal; -1: no goal took it, nothing flies
    Match3::Resource Resource = Match3::Resource::Nothing;
    Engine::Vec3 Location{0, 0, 0};  // somewhere else than the goal's place in the HUD, unless zero
    enum class Finish : std::uint8_t { Nothing, DogsHappy, SetFree } Finish = Finish::Nothing;
    bool IsDefault() const { return Spot < 0; }
};

}
