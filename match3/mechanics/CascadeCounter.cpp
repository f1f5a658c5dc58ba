#include "match3/mechanics/CascadeCounter.h"

namespace Bramblewick::Match3 {

void CascadeCounter::Process() {
    if (active)
        field.ForEachAwake([&](Point p) {
            auto& c = field.Chips[p];
            if (c.State == ChipState::Dismiss && !c.HasMark(ChipMark::Counted) && field.Cells[p].IsFieldish()) {
                field.Chips.Change(p).AddMark(ChipMark::Counted);
                ++destroyed;
            }
        });
}

CascadeSize CascadeCounter::GetCascadeSize(int count) const {
    if (count < 1)
        return CascadeSize::Empty;
    if (count >= level.settings.hugeCascadeSize)
        return CascadeSize::Large;
    return count < level.settings.averageCascadeSize ? CascadeSize::Small : CascadeSize::Medium;
}

}
