/*
 * Gives each spawner its next chip, from the script that all of them share or else from the
 * spawner's own queue of two colours. The constructor fills the queues, and a call that takes from
 * one refills it through Draw.
 */
#include "match3/model/ChipGenerator.h"

namespace Bramblewick::Match3 {

ChipGenerator::ChipGenerator(Engine::Random& r, std::vector<ChipType> c, int spawners, ChipStack s)
    : random(r), colors(std::move(c)), queues(std::size_t(spawners)), stack(std::move(s)) {
    for (auto& q : queues) {
        q[0] = random.Pick(colors);
        q[1] = Draw(q[0]);
    }
}

ChipType ChipGenerator::Draw(ChipType before) {
    ChipType type = random.Pick(colors);
    if (type != before)
        return type;
    // Again, among the others.
    auto same = std::count(colors.begin(), colors.end(), before);
    // With {Orange, Pink, Blue} and before = Pink, left = 1 passes over Orange and picks Blue. If
    // there is no other colour, the loop finds none and the repeat stands.
    int left = random.Range(0, int(colors.size() - same));
    for (auto c : colors)
        if (c != before && left-- == 0)
            return c;
    return type;
}

BaseChip ChipGenerator::GetNextChip(int spawner) {
    if (stack.Enabled && !stack.Items.empty())
        return stack.GetNextChip();
    auto& queue = queues[std::size_t(spawner)];
    auto next = queue[0];
    queue[0] = queue[1];
    queue[1] = Draw(queue[0]);
    return {next, ChipBonusType::None};
}

// The two colours that already wait in each queue stay: they were drawn from the old list.
void ChipGenerator::OnFinalCascadeLaunched() { colors.assign(std::begin(simpleChipTypes), std::end(simpleChipTypes)); }

}
