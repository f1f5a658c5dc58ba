#include "match3/mechanics/PossibleMoves.h"

namespace Bramblewick::Match3 {

// The places around the target that shapes are made of, for a chip that goes to the right.
static constexpr Point around[8]{{0, 2}, {0, 3}, {-1, 1}, {-2, 1}, {1, 1}, {2, 1}, {-1, 2}, {1, 2}};
static constexpr int turns[4]{0, 90, 180, 270};
static constexpr Point targets[4]{{0, 1}, {-1, 0}, {0, -1}, {1, 0}};

// Written for a chip that goes to the right; the other three directions are turns of these.
static std::vector<MoveShape> Turned(std::initializer_list<std::vector<Point>> shapes) {
    std::vector<MoveShape> all;
    for (int degrees : turns)
        for (auto& shape : shapes) {
            MoveShape m{Point{0, 1}.Rotate(degrees), {}, int(shape.size()), 0};
            for (std::size_t i = 0; i < shape.size(); ++i) {
                m.others[i] = shape[i].Rotate(degrees);
                for (int bit = 0; bit < 8; ++bit)
                    if (around[bit] == shape[i])
                        m.mask |= std::uint8_t(1 << bit);
            }
            all.push_back(m);
        }
    return all;
}

const std::vector<MoveShape>& ShapesOf(PatternType type) {
    static const std::vector<MoveShape> three = Turned({{{0, 2}, {0, 3}}, {{-1, 1}, {1, 1}}, {{-2, 1}, {-1, 1}},
                                            {{1, 1}, {2, 1}}}),
                                        quad = Turned({{{0, 2}, {-1, 1}, {-1, 2}}, {{0, 2}, {1, 1}, {1, 2}}}),
                                        four = Turned({{{-2, 1}, {-1, 1}, {1, 1}}, {{-1, 1}, {1, 1}, {2, 1}}}),
                                        cross = Turned({{{0, 2}, {0, 3}, {-1, 1}, {1, 1}},
                                            {{0, 2}, {0, 3}, {-2, 1}, {-1, 1}}, {{0, 2}, {0, 3}, {1, 1}, {2, 1}}}),
                                        five = Turned({{{-2, 1}, {-1, 1}, {1, 1}, {2, 1}}}), none;
    switch (type) {
    case PatternType::Three: return three;
    case PatternType::Quad: return quad;
    case PatternType::Four: return four;
    case PatternType::Cross: return cross;
    case PatternType::Five: return five;
    default: return none;
    }
}

namespace {

// What the search asks of each position, read once, with a rim wide enough for every shape.
struct Board {
    static constexpr int rim = 3, width = maxFieldSide + 2 * rim;
    enum : std::uint8_t { active = 1, swappable = 2, covered = 4, bonus = 8, applicable = 16 };
    std::int8_t color[width * width]{};  // of chips that may match; 0: none
    std::uint8_t flags[width * width]{};
    bool anyBonus = false;
    const Field& field;
    // Chips that may move one cell and find at least two of their colour around it: `mask` tells where.
    struct Candidate {
        std::int8_t x, y;
        std::uint8_t turn, mask;
    };
    Candidate candidates[maxFieldSide * maxFieldSide * 4];
    int candidateCount = 0;

    static int At(Point p) { return (p.x + rim) * width + p.y + rim; }
    explicit Board(const Field& f) : field(f) {
        f.ForEach([&](Point p, const Chip& c, const Cell& cell) {
            int i = At(p);
            bool falls = cell.IsFallAllowed();
            if (Field::IsMatchAllowed(c, cell))
                color[i] = std::int8_t(c.Type());
            if (falls && c.IsAllowState() && c.IsBonusInactive())
                flags[i] |= active;
            if (cell.IsSwapAllowed() && c.IsSwapAllowed())
                flags[i] |= swappable;
            if (c.HasBarrier())
                flags[i] |= covered;
            if (c.IsBonus()) {
                flags[i] |= bonus;
                anyBonus = true;
            }
            if (Field::IsApplicableBonus(c))
                flags[i] |= applicable;
        });
        FindCandidates();
    }

    void FindCandidates() {
        static const auto steps = [] {
            std::array<std::array<int, 9>, 4> all{};  // by turn: the target, then the places around it
            for (int t = 0; t < 4; ++t)
                for (int i = 0; i < 9; ++i) {
                    Point p = (i ? around[i - 1] : Point{0, 1}).Rotate(turns[t]);
                    all[std::size_t(t)][std::size_t(i)] = p.x * width + p.y;
                }
            return all;
        }();
        for (int x = 0; x < field.SizeX(); ++x)
            for (int y = 0; y < field.SizeY(); ++y) {
                int a = At({x, y}), c = color[a];
                if (!c || (flags[a] & (active | covered)) != active)
                    continue;
                for (int t = 0; t < 4; ++t) {
                    auto& step = steps[std::size_t(t)];
                    if ((flags[a + step[0]] & (active | swappable | covered)) != (active | swappable))
                        continue;
                    unsigned mask = 0;
                    for (int i = 0; i < 8; ++i)
                        mask |= unsigned(color[a + step[std::size_t(i) + 1]] == c) << i;
                    if (!(mask & (mask - 1)) || field.HasObstaclesOnWay(Point{x, y}, Point{x, y} + targets[t]))
                        continue;
                    candidates[candidateCount++] = {
                        std::int8_t(x), std::int8_t(y), std::uint8_t(t), std::uint8_t(mask)};
                }
            }
    }

    // f(Point anchor, const MoveShape&) -> true to stop
    template <class F> bool Matches(PatternType type, F&& f) const {
        auto& shapes = ShapesOf(type);
        auto each = shapes.size() / 4;  // as many for each turn
        for (int n = 0; n < candidateCount; ++n) {
            auto& c = candidates[n];
            for (auto i = c.turn * each; i < (c.turn + 1u) * each; ++i)
                if ((c.mask & shapes[i].mask) == shapes[i].mask && f(Point{c.x, c.y}, shapes[i]))
                    return true;
        }
        return false;
    }

    // f(Point, Point neighbour; itself for a tap) -> true to stop
    template <class F> bool Bonuses(PatternType type, F&& f) const {
        if (!anyBonus)
            return false;
        bool activation = type == PatternType::BonusActivation;
        for (int x = 0; x < field.SizeX(); ++x)
            for (int y = 0; y < field.SizeY(); ++y) {
                Point p{x, y};
                int a = At(p);
                if (!(flags[a] & active))
                    continue;
                if (activation && (flags[a] & applicable) && f(p, p))
                    return true;
                for (Point n : {Point{x, y + 1}, Point{x + 1, y}}) {
                    int b = At(n);
                    if (!(flags[b] & active) || !((flags[a] | flags[b]) & bonus) || field.HasObstaclesOnWay(p, n))
                        continue;
                    if ((activation ? field.IsMoveActivatesBonus(p, n) : field.IsMoveGivesBonusCombination(p, n)) &&
                        f(p, n))
                        return true;
                }
            }
        return false;
    }
};

bool IsBonus(PatternType type) { return type == PatternType::BonusCombination || type == PatternType::BonusActivation; }

struct Found {
    Point from;
    const MoveShape* shape;
    Point to;
};

MatchLine LineOf(const Found& m) {
    MatchLine line;
    line.Points.reserve(m.shape ? std::size_t(m.shape->count) + 1 : 2);
    line.Points.push_back(m.from);
    if (m.shape)
        for (int i = 0; i < m.shape->count; ++i)
            line.Points.push_back(m.from + m.shape->others[i]);
    else if (m.to != m.from)
        line.Points.push_back(m.to);
    line.SwapToPosition = m.to;
    return line;
}

template <class F> bool Search(const Board& board, PatternType type, F&& f) {
    if (IsBonus(type))
        return board.Bonuses(type, [&](Point a, Point b) { return f(Found{a, nullptr, b}); });
    return board.Matches(type, [&](Point a, const MoveShape& s) { return f(Found{a, &s, a + s.target}); });
}

// Moves that use a bonus are shown first; a lone colour bomb is kept for better days.
bool InvolvesBonus(const Board& board, PatternType type, const Found& m) {
    auto& chips = board.field.Chips;
    if (!IsBonus(type)) {
        bool found = board.flags[Board::At(m.from)] & Board::bonus;
        for (int i = 0; i < m.shape->count; ++i)
            found |= bool(board.flags[Board::At(m.from + m.shape->others[i])] & Board::bonus);
        return found;
    }
    int bombs = 0, others = 0;
    auto count = [&](Point p) {
        if (chips[p].IsColorBomb())
            ++bombs;
        else if (chips[p].IsBonus())
            ++others;
    };
    count(m.from);
    if (m.to != m.from)
        count(m.to);
    return others || bombs >= 2;
}

}

PossibleMoveData PossibleMoveCalculator::FindBestSwap(const Field& field) const {
    Board board(field);
    for (auto type : settings.priorityOrder) {
        // One of them at random, without a list: each replaces the one before with the right chance.
        Found chosen{}, chosenBonus{};
        int count = 0, bonuses = 0;
        Search(board, type, [&](const Found& m) {
            if (random.Range(0, ++count) == 0)
                chosen = m;
            if (board.anyBonus && InvolvesBonus(board, type, m) && random.Range(0, ++bonuses) == 0)
                chosenBonus = m;
            return false;
        });
        if (count)
            return {type, LineOf(bonuses ? chosenBonus : chosen)};
    }
    return {};
}

bool PossibleMoveCalculator::HasPossibleSwaps(const Field& field) const {
    Board board(field);
    for (auto type : settings.priorityOrder)
        if (Search(board, type, [](const Found&) { return true; }))
            return true;
    return false;
}

void PossibleMoveCalculator::GetPossibleMoves(
    const Field& field, std::span<const PatternType> types, std::vector<PossibleMoveData>& moves) const {
    Board board(field);
    for (auto type : types)
        Search(board, type, [&](const Found& m) {
            moves.push_back({type, LineOf(m)});
            return false;
        });
}

}
