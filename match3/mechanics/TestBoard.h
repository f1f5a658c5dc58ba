#pragma once
#include "match3/mechanics/Match3GameController.h"
#include <gtest/gtest.h>

namespace Bramblewick::Match3 {

// A small board for one rule. Each letter is a chip: R B G O P K colours (red, blue, green, orange, purple, pink), H V
// A S bonuses (lines, area, seeker), C a colour bomb, D a drop item, M and m moving boxes of one and two hits, 5 five
// moves, N honey, F a field resource, . nothing. Nothing falls and nothing comes in, unless it is asked for, so that
// what was hit stays open.
class TestBoard {
public:
    struct Setup {
        std::vector<std::string> chips;
        std::vector<std::string> cells{};  // words as in a level; left out: plain
        std::vector<std::string> barriers{};
        std::vector<GoalItem> goals{{GoalType::Chip, 1000, ChipType::Pink, {}, {}}};
        bool gravity = false;
        int moves = 20;
        std::uint64_t seed = 1;
        std::function<void(StageSettings&)> change{};
        LevelServices services{};
    };
    explicit TestBoard(Setup setup);

    Match3GameController& Game() { return *game; }
    Level& Rules() { return game->level; }
    Chip& ChipAt(Point p) { return game->level.field.Chips.Change(p); }
    Cell& CellAt(Point p) { return game->level.field.Cells.Change(p); }

    TestBoard& Tap(Point p) {
        game->DoubleTapActivateBonus(p);
        return Settle();
    }
    TestBoard& Swap(Point a, Point b) {
        game->TrySwap(a, b);
        return Settle();
    }
    TestBoard& Settle();                     // until nothing moves any more
    std::vector<std::string> Chips() const;  // the letters again
    int Count(char letter) const;

    static BaseChip FromLetter(char letter);
    static char ToLetter(BaseChip chip);

private:
    Match3Assets assets = *Match3Assets::Read("assets/resources");
    Engine::Random random;
    std::unique_ptr<Match3GameController> game;
};

}
