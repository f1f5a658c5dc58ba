#include "match3/view/cells/FieldOutline.h"
#include "match3/model/Field.h"
#include "match3/view/cells/FieldHints.h"
#include "match3/view/cells/GravityAnimation.h"
#include <gtest/gtest.h>

namespace Bramblewick::Match3::View {
namespace {

// A field of words as levels have them; a road through the given cells.
std::unique_ptr<Field> MakeField(const std::vector<std::string>& rows, const std::vector<Point>& road = {}) {
    static Engine::Random random(1);
    StageSettings stage;
    std::string cells, entries;
    for (auto& r : rows)
        cells += (cells.empty() ? "\"" : ",\"") + r + "\"";
    auto level =
        LevelSettings::Read(R"({"mainStage":{"field":{"chipTypes":["Red","Blue","Green","Orange"], "cells":[)" + cells +
                R"(]}, "conditions":{"movesCount":9, "levelGoals":[{"type":"Chip","chip":"Red","target":5}]}}})",
            "test");
    stage = level->mainStage;
    if (!road.empty()) {
        stage.field.roads.emplace_back();
        for (Point p : road)
            stage.field.roads[0].entries.push_back({p, {}});
    }
    return std::make_unique<Field>(stage, random);
}

// Sprites named after their member, so that a piece can be read.
void Name(FieldOutlineSettings& s) {
    s.emptySprite = "fill";
    s.fillZones = {CellOutlineZone::Inside, CellOutlineZone::Water};
    for (auto& [set, prefix] : {std::pair{&s.OuterSprites, "out."}, {&s.InnerSprites, "in."}})
        for (auto& member : Engine::TypeOf<OutlineSet>().members)
            *reinterpret_cast<SpriteRef*>(reinterpret_cast<char*>(set) + member.offset) =
                prefix + std::string(member.name);
}

std::string PieceAt(const std::vector<CellOutline>& outline, Point position, Point offset) {
    for (auto& o : outline)
        if (o.position == position && o.offset == offset)
            return o.sprite.Name();
    return "missing";
}

TEST(FieldOutline, ZonesOfTrickyShapes) {
    auto text = [](const Field& field) {
        auto zones = FieldOutline::MarkPoints(field);
        std::string all;
        for (int x = 0; x < zones.Height(); ++x, all += "/")
            for (int y = 0; y < zones.Width(); ++y)
                all += ".iwo"[int(zones[{x, y}])];
        return all;
    };
    EXPECT_EQ(
        text(*MakeField({". . . .", ". # . .", ". . . .", ". . . #"})), "oooooo/o....o/o.i..o/o....o/o...oo/oooooo/");
    EXPECT_EQ(
        text(*MakeField({". . . .", ". # . .", "# . . .", ". . . ."})), "oooooo/o....o/o.i..o/oo...o/o....o/oooooo/")
        << "holes that touch at a corner aren't joined";
    EXPECT_EQ(
        text(*MakeField({". . .", ". . .", ". . ."}, {{1, 0}, {1, 1}, {1, 2}})), "ooooo/o...o/owwwo/o...o/ooooo/");
}

TEST(FieldOutline, PiecesMeetAtTheCorners) {
    FieldOutlineSettings settings;
    Name(settings);
    struct Case {
        Point position, offset;
        const char* piece;
    };
    auto check = [&](const Field& field, std::initializer_list<Case> cases) {
        auto outline = FieldOutline::CalculateOutline(field, settings);
        for (auto& c : cases)
            EXPECT_EQ(PieceAt(outline, c.position, c.offset), c.piece)
                << c.position.ToString() << " " << c.offset.ToString();
    };
    const Point ul{-1, -1}, ur{-1, 1}, dl{1, -1}, dr{1, 1};
    check(*MakeField({". . . .", ". . . .", ". . . .", ". . . ."}),
        {{{-1, -1}, dr, "out.downRightOuter"}, {{-1, -1}, ul, ""}, {{-1, 0}, dl, "out.downRightOuterRight"},
            {{0, -1}, ur, "out.downRightOuterDown"}, {{-1, 1}, dr, "out.down"}, {{4, 1}, ul, "out.up"},
            {{1, -1}, ur, "out.right"}, {{1, 4}, dl, "out.left"}, {{-1, 4}, dl, "out.downLeftOuter"},
            {{4, -1}, ur, "out.upRightOuter"}, {{4, 4}, ul, "out.upLeftOuter"}, {{0, 0}, ul, ""}, {{1, 1}, dr, ""}});
    check(*MakeField({". . . .", ". # # .", ". . . .", ". . . ."}),
        {{{1, 1}, ul, "in.upLeft"}, {{1, 1}, ur, "in.upLeftRight"}, {{1, 2}, ul, "in.upRightLeft"},
            {{1, 2}, ur, "in.upRight"}, {{1, 1}, dl, "in.downLeft"}, {{1, 1}, dr, "in.downLeftRight"},
            {{1, 2}, dl, "in.downRightLeft"}, {{1, 2}, dr, "in.downRight"}});
    // A pond of nine: its middle is filled.
    check(*MakeField({". . . . .", ". # # # .", ". # # # .", ". # # # .", ". . . . ."}),
        {{{2, 2}, ul, "fill"}, {{2, 2}, dr, "fill"}, {{1, 2}, ul, "in.up"}, {{2, 1}, ul, "in.left"}});
}

// Whatever the shape, there is a picture for every quarter that borders on another zone, outside the cells.
TEST(FieldOutline, NoShapeLeavesAGap) {
    FieldOutlineSettings settings;
    Name(settings);
    Engine::Random random(7);
    for (int round = 0; round < 60; ++round) {
        std::vector<std::string> rows(7);
        for (auto& r : rows)
            for (int y = 0; y < 7; ++y)
                r += random.Range(0, 4) ? ". " : "# ";
        rows[3] = ". . . . . . .";
        auto field = MakeField(rows);
        auto quarters = FieldOutline::MarkOutlineTypes(*field);
        quarters.ForEach([&](Point q, const CellOutlineData& data) {
            if (data.type != CellOutlineType::None && data.position != CellOutlineZone::None)
                EXPECT_TRUE(settings.GetSprite(data))
                    << "round " << round << " at " << q.ToString() << " type " << int(data.type);
        });
    }
}

// ---- other ways along the cells ----

std::string Text(const GravityLine& line) {
    std::string text;
    for (auto& n : line)
        text += n.point.ToString() + (n.isHole ? "hole " : " ");
    return text;
}

TEST(GravityLines, CrossHolesThatChipsFallThrough) {
    auto lines = GenerateGravityLines(*MakeField({". . .", ". # .", ". . #", ". . #"}));
    ASSERT_EQ(lines.size(), 3u);
    EXPECT_EQ(Text(lines[0]), "[0,0] [1,0] [2,0] [3,0] ");
    EXPECT_EQ(Text(lines[1]), "[0,1] [1,1]hole [2,1] [3,1] ");
    EXPECT_EQ(Text(lines[2]), "[0,2] [1,2] ") << "nothing lies behind these holes";
}

TEST(GravityLines, MarkersStopBeforeTheNextCell) {
    struct Case {
        Vec3 from, to, end;
    } cases[] = {{{0, 0, 0}, {0, -1, 0}, {0, -0.7f, 0}}, {{0, 0, 0}, {0, 1, 0}, {0, 0.7f, 0}},
        {{0, 0, 0}, {1, 0, 0}, {0.7f, 0, 0}}, {{0, 0, 0}, {1, 1, 0}, {1, 1, 0}}, {{1, 1, 0}, {1, 1, 0}, {1, 1, 0}}};
    for (auto& c : cases)
        EXPECT_LT(glm::distance(GetNextPosition(c.from, c.to, 0.3f), c.end), 1e-5f) << c.to.x << "," << c.to.y;
}

TEST(HintOutline, WalksRoundTheCellsAsTheyWillLie) {
    MatchLine line{{{0, 1}, {1, 0}, {1, 2}}, {1, 1}, false};  // the first chip comes down between the two others
    auto path = HintOutline(line);
    ASSERT_EQ(path.size(), 8u);
    EXPECT_EQ(path.front(), Vec2(0.5f, -0.5f));
    for (std::size_t i = 0; i < path.size(); ++i)
        EXPECT_EQ(glm::length(path[(i + 1) % path.size()] - path[i]), 1) << "closed, a cell at a time, at corner " << i;
    EXPECT_EQ(HintOutline({{{0, 0}, {0, 1}}, {0, 1}, false}).size(), 6u) << "a swap of two bonuses";
    EXPECT_TRUE(HintOutline({}).empty());
}

}
}
