#include "match3/view/ChipSettings.h"
#include "framework/core/Check.h"

namespace Bramblewick::Match3::View {

template <class L, class F> static auto First(const L& list, F&& fits) -> decltype(&list[0]) {
    for (auto& entry : list)
        if (fits(entry))
            return &entry;
    return nullptr;
}

const ChipGraphics& ChipSettings::GetChip(ChipType type) const {
    auto* chip = First(chips, [&](auto& c) { return c.type == type; });
    Check::NotNull(chip, "There is no chip with type {0} in DB {1}", type, "View/ChipSettings");
    return *chip;
}
const SpritePair& ChipSettings::GetPair(const ChipGraphics& chip, ChipBonusType bonusType) const {
    auto* pair = First(chip.sprites, [&](auto& s) { return s.bonusType == bonusType; });
    Check::NotNull(pair, "There is no sprite in chip {0} and bonusType {1}", chip.type, bonusType);
    return *pair;
}
const ChipSprites& ChipSettings::GetSprites(ChipType type, ChipBonusType bonusType) const {
    return GetPair(GetChip(type), bonusType).sprites;
}
const std::vector<std::string>& ChipSettings::GetInteriorTemplates(BaseChip chip) const {
    return GetPair(GetChip(chip.type), chip.bonusType).chipInterior;
}

const SeekerSprites& ChipSettings::GetSeekerSprites(BaseChip chip) const {
    auto* found = First(chips, [&](auto& c) { return c.type == chip.type; });
    Check::NotNull(found, "There is no chip {0} in DB {1}", chip.type, "View/ChipSettings");
    auto* pair = First(found->seekers, [&](auto& s) { return s.bonusType == chip.bonusType; });
    Check::NotNull(pair, "There is no seeker sprite in chip {0} and bonusType {1}", chip.type, chip.bonusType);
    return pair->sprites;
}

const std::string* ChipSettings::GetBarrierTemplate(BarrierType type) const {
    auto* found = First(barrierTemplate, [&](auto& b) { return b.type == type; });
    return found ? &found->sceneObject : nullptr;
}
Color ChipSettings::GetColorBottleColor(ChipType type) const {
    auto* found = First(colorBottleData, [&](auto& d) { return d.chipType == type; });
    return found ? found->color : Color{0, 0, 0, 0};
}
const std::string& ChipSettings::GetChipTypeTemplateKey(ChipType type) const {
    auto* found = First(TemplateData, [&](auto& d) { return d.ChipType == type; });
    return found ? found->TemplatePoolKey : DefaultChipTemplatePoolKey;
}
const ChipSprites* ChipSettings::TryGetMockSprites(std::string_view key) const {
    auto* found = First(MockedSprites, [&](auto& m) { return m.Key == key; });
    return found ? &found->Sprites : nullptr;
}

}
