/*
 * Plays the view's effects in a real match and checks that they end in time, report no errors and
 * leave no objects behind, neither out on the field nor changed in the pool. Tests that ask the
 * view directly start from QuietMatch, a settled board with its mechanics locked, so that what
 * appears afterwards comes from the request. The swap test needs working rules and takes a plain
 * TestMatch instead. Tests move time on themselves with Run and Frame, which lets them cut an
 * effect off at a chosen moment. The two geometry tests call static functions and need no match.
 */
#include "match3/mechanics/Delays.h"
#include "match3/view/effects/Explosions.h"
#include "match3/view/effects/Flights.h"
#include "match3/view/effects/Seeker.h"
#include "match3/view/hud/Pause.h"
#include "match3/view/TestMatch.h"
#include <gtest/gtest.h>

namespace Bramblewick::Match3::View {
namespace {

// Nine rows of nine "." cells are joined into one JSON list. The first row, where i is 0, is the
// one without a comma before it.
std::shared_ptr<const LevelSettings> Board() {
    std::string cells;
    for (int i = 0; i < 9; ++i)
        cells += i ? R"(,". . . . . . . . . ")" : R"(". . . . . . . . . ")";
    return LevelSettings::Read(
        R"({"mainStage":{"field":{"chipTypes":["Red","Blue","Green","Orange","Purple"], "cells":[)" + cells +
            R"(]}, "conditions":{"movesCount":20, "levelGoals":[{"type":"Chip","chip":"Red","target":50}]}}})",
        "board");
}

// A resting board that the rules leave alone.
struct QuietMatch : TestMatch {
    // The order matters: the board settles and runs one second more before processing stops and
    // the mechanics are locked, or it could be frozen in the middle of a move. The journal is
    // listened to last, so errors holds nothing from loading or settling.
    QuietMatch() : TestMatch({.seed = 3, .settings = Board()}) {
        RunUntilIdle();
        Run(1);
        Game().StopProcessing();
        Game().LockMechanics(true);
        world.journal.onMessage.Add(&Game(), [this](Engine::Severity how, const std::string& text) {
            if (how >= Engine::Severity::Error)
                errors += text + "\n";
        });
    }
    FieldConstructor& Constructor() { return View().Constructor(); }
    std::string errors;  // since the last look
};

TEST(MatchEffects, WhatFliesWaitsBelowThePause) {
    QuietMatch match;
    auto* pause = match.world.scenes.FindComponent<Pause>();
    auto& flights = *match.world.scenes.Find("/Flights")->GetComponent<Engine::Canvas>();
    auto& hud = *Engine::Canvas::Of(pause->object());
    // OnPause is called in both passes and works as a toggle: the first call must bring the
    // flights' canvas below the pause's, the second must undo that.
    for (bool paused : {true, false}) {
        pause->OnPause();
        EXPECT_EQ(flights.order < hud.order, paused);
    }
}

TEST(MatchEffects, EveryRequestOfTheFieldComesToItsEnd) {
    const Point a{4, 4}, b{4, 5}, far{1, 7};
    const AddDelays as;
    // red is an ordinary chip without a bonus; line and area are bonuses of no colour, so looks
    // and colours are asked for such chips too.
    const BaseChip red{ChipType::Red, {}}, line{ChipType::Colorless, ChipBonusType::Horizontal},
        area{ChipType::Colorless, ChipBonusType::AOEStage1};
    struct Case {
        const char* name;
        std::function<void(ViewController&)> ask;
    };
    // The cases that go "to itself" have a way of length zero, which has no direction to turn to
    // or fly in.
    const Case cases[] = {
        {"Horizontal", [&](auto& v) { v.ActivateHorizontalBonus(a, line, as); }},
        {"Vertical", [&](auto& v) { v.ActivateVerticalBonus(a, ChipType::Blue, as); }},
        {"AOEStage1", [&](auto& v) { v.ActivateAOEStage1(a, ChipType::Red, as); }},
        {"AOEStage2", [&](auto& v) { v.ActivateAOEStage2(a, ChipType::Red, as); }},
        {"AOECombo", [&](auto& v) { v.ActivateAOECombo(a, ChipType::Red, as); }},
        {"DoubleAOE", [&](auto& v) { v.ActivateDoubleAOE(a, ChipType::Red, as); }},
        {"CombinationAOEAndLine", [&](auto& v) { v.CombinationAOEAndLine(a, area, as); }},
        {"two colour bombs", [&](auto& v) { v.CombinationColorBombAndColorBomb(a, b, as); }},
        {"CreateCombination", [&](auto& v) { v.CreateCombination(a, area, b, line, as); }},
        {"Tentacle", [&](auto& v) { v.LetColorBombTentacle(a, far, as); }},
        {"Tentacle of two", [&](auto& v) { v.LetColorBombTentacle(a, b, far, as); }},
        {"Tentacle to itself", [&](auto& v) { v.LetColorBombTentacle(a, a, as); }},
        {"ColorBombSplash", [&](auto& v) { v.ColorBombSplash(a, b, 0.5f, as); }},
        {"Seeker", [&](auto& v) { v.ActivateSeeker(red, a, far, as); }},
        {"Seeker with a line", [&](auto& v) { v.ActivateSeekerCombo(line, a, b, far, as); }},
        {"Seeker with a bomb", [&](auto& v) { v.ActivateSeekerCombo(area, a, b, far, as); }},
        {"Seeker to itself", [&](auto& v) { v.ActivateSeeker(red, a, a, as); }},
        {"SeekerCross", [&](auto& v) { v.SeekerCross(as, {a, b}); }},
        {"BoxWithSeekers", [&](auto& v) { v.BoxWithSeekersExplosion(a, ChipType::Red, as); }},
        {"TriggeredExplosion",
            [&](auto& v) {
                // Two explosions in one request: both must be gone before the count is right
                // again.
                v.TriggeredExplosion(a);
                v.TriggeredExplosion(b);
            }},
        {"ChipGoal", [&](auto& v) { v.AnimateChipGoalCollected(a, red, {}, as); }},
        {"ChipGoal between", [&](auto& v) { v.AnimateChipGoalCollectedBetween(a, b, red, 0, as); }},
        {"DropItem", [&](auto& v) { v.AnimateDropItemCollected(a, Resource::Bone, 0, as); }},
        {"ExtraResource", [&](auto& v) { v.AnimateExtraResourceCollected(a, Resource::Ball, 0, as); }},
        {"MovesChip", [&](auto& v) { v.AnimateMovesChipCollected(a, ChipType::Move3, as); }},
        {"Coin", [&](auto& v) { v.AnimateCoinCollected(a, as); }},
        {"CoinTrail from the HUD", [&](auto& v) { v.CoinTrail(a, as); }},
        {"CoinTrail", [&](auto& v) { v.CoinTrail(a, far, as); }},
        {"SurpriseBoxSpawn", [&](auto& v) { v.SurpriseBoxSpawn(a, far, as); }},
        {"MoveChip", [&](auto& v) { v.MoveChip(red, a, far, as); }},
        {"JumpOutField", [&](auto& v) { v.JumpOutField(red, a, as); }},
        {"JumpScreen", [&](auto& v) { v.JumpScreen(red, a, as); }},
        {"WindBlow", [&](auto& v) { v.ShowWindBlow(a, far); }},
        {"SpawnFXOnField", [&](auto& v) { v.SpawnFXOnField(a, "WaterSpotFX", as); }},
        {"FinalCascadeExplosion", [&](auto& v) { v.FinalCascadeExplosion(a, as); }},
        {"LevelComplete", [&](auto& v) { v.LevelComplete(as); }},
        {"Shovel", [&](auto& v) { v.ShovelDeleteChip(a); }},
    };
    QuietMatch match;
    auto& view = match.Game().level.view;
    // Taken once for the whole table, as the cases share one match. An object left over by one
    // case therefore also fails the count at the end of those after it; the first failure in the
    // output is the one to look at.
    const int before = match.Constructor().InstanceCount();
    for (auto& c : cases) {
        match.errors.clear();
        c.ask(view);
        // After 0.05 seconds even a short effect must still be on show. The 4 seconds that follow
        // are the limit within which the longest must finish and hand its objects back.
        match.Run(0.05);
        if (std::string_view(c.name) != "LevelComplete")
            EXPECT_GT(match.Constructor().InstanceCount(), before) << c.name << " shows nothing";  // the HUD's
        match.Run(4);
        EXPECT_TRUE(view.AllAnimationsFinished()) << c.name;
        EXPECT_EQ(match.Constructor().InstanceCount(), before) << c.name;
        EXPECT_EQ(match.errors, "") << c.name;
    }
}

// What it reaches for becomes a bonus in the same moment.
TEST(MatchEffects, ArmsThatMakeBonusesHaveTheirColour) {
    // Not a QuietMatch: the swap below has to be carried out by the rules.
    TestMatch match({.seed = 3, .settings = Board()});
    ASSERT_TRUE(match.RunUntilIdle());
    auto& level = match.Game().level;
    // The field and the view each keep their own chip, so both are changed; the old one is
    // dismissed from the view before the new one is created in its place.
    auto put = [&](Point p, BaseChip chip) {
        level.field.SetChip(p, chip);
        level.view.DismissChipSilently(p, {});
        level.view.CreateChip(p, chip);
    };
    put({4, 3}, {ChipType::ColorBomb, ChipBonusType::ColorBomb});
    put({4, 4}, {ChipType::Blue, ChipBonusType::Horizontal});
    match.Frame(2);
    match.Game().TrySwap({4, 3}, {4, 4});
    ColorBombTentacle* arm = nullptr;
    // The arm appears some frames after the swap and goes away again, so it is looked for after
    // each frame and the search stops at the first one found.
    for (int i = 0; i < 300 && !arm; ++i) {
        match.Frame();
        arm = match.world.scenes.FindComponent<ColorBombTentacle>();
    }
    ASSERT_TRUE(arm);
    // The colour bomb was swapped with a blue line, so its arms are expected in blue's bonus
    // colour, whatever the chips they reach for have turned into.
    EXPECT_EQ(arm->arm->color, match.View().ChipLooks().GetBonusFxColor(ChipType::Blue));
}

// Its arms set out one after the other; what they reach for may have gone by then.
TEST(MatchEffects, AnArmKeepsItsColourWhenItsGoalHasGone) {
    QuietMatch match;
    match.Game().level.view.LetColorBombTentacle({4, 4}, {1, 7}, Delays{0.2f, 0});
    // The cell is emptied before any time has run, so a colour looked up later than the request
    // would be asked for a chip that is no longer there.
    match.Game().level.field.SetChip({1, 7}, {});
    match.Run(0.5);
    EXPECT_EQ(match.errors, "");
}

// All that can be told apart about a pooled object: it must be the same for its next user.
std::string Describe(const SceneObject& o) {
    std::ostringstream text;
    // The angle is rounded to whole degrees, so that tiny remainders of a rotation do not count as
    // a difference. Numbers otherwise go through the stream's usual six significant digits.
    auto p = o.localPosition(), s = o.localScale(), r = o.LocalAngles();
    text << o.name << " " << o.ActiveSelf() << " " << p.x << "," << p.y << " " << s.x << "," << s.y << " "
         << std::round(r.z) << " ";
    if (auto* picture = o.GetComponent<SpriteRenderer>())
        text << picture->color.ToText() << picture->size.x << "," << picture->size.y << " " << picture->order;
    text << "\n";
    for (auto& child : o.children())
        text << Describe(*child);
    return text.str();
}

TEST(MatchEffects, WhatWasCutOffIsAsNewFromThePool) {
    QuietMatch match;
    auto& constructor = match.Constructor();
    auto& root = match.View().object();
    // The object goes straight back after it is described, so taking one for a look does not
    // change what is out on the field.
    auto take = [&](const char* key) {
        auto* o = constructor.Take(key, root);
        auto text = Describe(*o);
        constructor.ObjectPool().Put(*o);
        return text;
    };
    // asNew is filled in the order of these keys and compared by the same index further down.
    const char* keys[] = {"horizontal", "aoeLine", "combination", "colorBombTrail", "seeker", "colorBombAndColorBomb"};
    std::vector<std::string> asNew;
    for (auto* key : keys)
        asNew.push_back(take(key));
    auto& view = match.Game().level.view;
    const BaseChip area{ChipType::Colorless, ChipBonusType::AOEStage1};
    // The three moments stop the effects in different steps: some objects are still hidden or
    // growing at 0.1 seconds, others are moving or shrinking at 0.6.
    for (double moment : {0.1, 0.35, 0.6}) {
        view.ActivateHorizontalBonus({4, 4}, area, {});
        view.CombinationAOEAndLine({4, 4}, area, {});
        view.CreateCombination({4, 4}, area, {4, 5}, area, {});
        view.LetColorBombTentacle({4, 4}, {1, 1}, {});
        view.ActivateSeeker({ChipType::Red, {}}, {4, 4}, {1, 1}, {});
        view.CombinationColorBombAndColorBomb({4, 4}, {4, 5}, {});
        match.Run(moment);
        constructor.PutAllInstancesIntoObjectPool();
        // A tween that was not stopped would write to a pooled object during this second, and the
        // comparison below would show it.
        match.Run(1);  // no motion goes on behind its back
        for (std::size_t i = 0; i < std::size(keys); ++i)
            EXPECT_EQ(take(keys[i]), asNew[i]) << "after " << moment;
    }
}

TEST(MatchEffects, AnAnimalLeavesNothingToALevelThatFollows) {
    QuietMatch match;
    // The cow's milk splashes are set for a later moment than its entrance. Once the cow has been
    // put away they must not appear, which is why the count is watched frame by frame instead of
    // once at the end.
    match.Game().level.view.CowExplosion({{4, 4}, {2, 2}});
    match.Run(0.3);
    match.Constructor().PutAllInstancesIntoObjectPool();
    for (int i = 0; i < 180; ++i) {
        match.Frame();
        ASSERT_EQ(match.Constructor().InstanceCount(), 0) << i;
    }
}

// A curve's x is the share of the way and its y a shift to the side in units. The key (0.5, 0.4)
// on the way from (1, 1) to (5, 1) gives x = 1 + 0.5 * 4 = 3 and y = 1 + 0.4. The start is left
// out of the path, so two keys give one point.
TEST(MatchEffects, SeekersFlyOnACurveToTheirTarget) {
    Engine::Curve straight{{{0, 0}, {1, 0}}}, bent{{{0, 0}, {0.5f, 0.4f}, {1, 0}}};
    Vec3 from{1, 1, 0}, right{5, 1, 0};
    EXPECT_EQ(Seeker::CalculateFlyPath(from, right, straight), std::vector<Vec3>{right});
    auto path = Seeker::CalculateFlyPath(from, right, bent);
    ASSERT_EQ(path.size(), 2u);
    EXPECT_LT(glm::distance(path[0], Vec3(3, 1.4f, 0)), 1e-4f) << "half the way, bent to the left by units";
    EXPECT_EQ(path[1], right);
}

// Zero is straight down, and angles grow towards the right. An offset of zero must give 0 as well,
// not a half turn.
TEST(MatchEffects, TentaclesTurnToTheirTarget) {
    EXPECT_NEAR(ColorBombTentacle::AngleTo({0, -3, 0}), 0, 1e-3);
    EXPECT_NEAR(ColorBombTentacle::AngleTo({3, 0, 0}), 90, 1e-3);
    EXPECT_NEAR(ColorBombTentacle::AngleTo({-3, 0, 0}), -90, 1e-3);
    EXPECT_EQ(ColorBombTentacle::AngleTo({0, 0, 0}), 0);
}

TEST(MatchEffects, SparksArriveOnEveryWay) {
    QuietMatch match;
    const Vec3 to{1.5f, -2, 0};
    using enum CoinTrail::Pattern;
    // Each of the five patterns gets twenty attempts. The flight takes 0.4 seconds and is looked
    // at after 0.45, when the object must be at its target but still be there to be asked.
    for (int i = 0; i < 100; ++i) {
        auto pattern = CoinTrail::Pattern(i % 5);
        auto* o = match.Constructor().PlayEffect("coinTrail", {-1, 2, 0});
        o->GetComponent<CoinTrail>()->Launch(pattern, to, 0.4f);
        match.Run(0.45);
        EXPECT_LT(glm::distance(o->localPosition(), to), 1e-3f) << "pattern " << i % 5 << ", attempt " << i;
        match.Constructor().DestroySceneObject(*o);
    }
}

}
}
