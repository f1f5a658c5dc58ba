/*
 * Decides which pairs of type and bonus exist and when a bonus may go off, hands out chips from a
 * pool, and steps through a level's script. Make gets a slot from Take, resets it and returns the
 * first ChipPtr to it. When the last ChipPtr lets go, the slot returns to the pool's free list, so
 * the pool must outlive its chips.
 */
#include "match3/model/Chip.h"

namespace Bramblewick::Match3 {

using Engine::ToText;

int GetAdditionalMoves(ChipType t) {
    switch (t) {
    case ChipType::Move1: return 1;
    case ChipType::Move2: return 2;
    case ChipType::Move3: return 3;
    case ChipType::Move5: return 5;
    default: return 0;
    }
}

std::string BaseChip::ToString() const { return "(Type: " + ToText(type) + ". Bonus: " + ToText(bonusType) + ")"; }

bool IsKindOfChip(BaseChip chip) {
    auto [type, bonus] = chip;
    // A colour bomb needs both halves: {Red, ColorBomb} is refused, and so is {ColorBomb, None}.
    if (type == ChipType::ColorBomb || bonus == ChipBonusType::ColorBomb)
        return type == ChipType::ColorBomb && bonus == ChipBonusType::ColorBomb;
    if (type == ChipType::Colorless)
        return chip.IsBonus() && CanCombine(bonus);
    bool colored = IsMatchable(type) || type == ChipType::Random || type == ChipType::ChipGoalPlace;
    return !chip.IsBonus() || (colored && bonus != ChipBonusType::TempCrutch);
}

bool Chip::CanActivateBonus() const {
    if (!IsBonus() || IsMoveTrigger())
        return false;
    return !IsColorBottle() || ColorBottleCanActivate();
}

std::string Chip::ToString() const {
    return "T:" + ToText(Type()) + "/S:" + ToText(State) + "/B:" + ToText(BonusType()) + "/BS:" + ToText(BonusState);
}

// ---- The pool ----

ChipPool::~ChipPool() = default;

Chip* ChipPool::Take() {
    if (!free) {
        constexpr int many = 128;
        auto& block = blocks.emplace_back(std::make_unique<Chip[]>(many));
        // Linked from the back, so that block[0] ends up at the head of the list and block[127] at
        // its tail.
        for (int i = many; i-- > 0;) {
            block[i].pool = this;
            block[i].nextFree = std::exchange(free, &block[i]);
        }
    }
    return std::exchange(free, free->nextFree);
}

ChipPtr ChipPool::Make(BaseChip kind, Barrier barrier) {
    auto* c = Take();
    *c = Chip();
    // The assignment above has wiped pool too, and the last ChipPtr needs it to give the slot
    // back.
    c->pool = this;
    c->baseChip = kind;
    c->Barrier = barrier;
    return ChipPtr(c);
}

BaseChip ChipStack::GetNextChip() {
    // With three items a looped script gives 0, 1, 2, 0; any other switches Enabled off as it
    // hands out item 2.
    auto item = Items.at(std::size_t(Iteration++));
    if (Looped)
        Iteration %= int(Items.size());
    else
        Enabled = Iteration < int(Items.size());
    return {item.Type, item.BonusType};
}

}
