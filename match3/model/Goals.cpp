#include "match3/model/Goals.h"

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

}
