#include "engine/base/Files.h"
#include "framework/persistence/TestSaves.h"
#include "match3/flow/TestRoad.h"
#include "match3/mechanics/Match3Loader.h"
#include <gmock/gmock.h>

namespace Bramblewick {
namespace {

TEST(Reports, TellWhereThePlayerIsAndWhichDesignOfTheLevelHePlays) {
    Lodestar::TestFolder folder;
    TestRoad road(folder.path);
    road.Home();
    auto level = std::make_shared<Match3::Match3Level>();
    auto design = *road.Get<Match3::Match3Loader>().LoadLevelAsset(1);
    design.saveData = "2026-01-05";
    level->settings = std::make_shared<Match3::LevelSettings>(design);
    auto& match3 = road.Get<Match3::IMatch3Controller>();
    match3.StartDebugLevel(level);
    match3.GoToMatch();
    road.WaitFor("Match");
    auto reports = Engine::ReadFile(folder.File("publisher.reports")).value_or("");
    EXPECT_THAT(reports, testing::HasSubstr("\"placement\":\"map_open\""));
    EXPECT_THAT(reports, testing::HasSubstr("9E-30-F0-35-C5-70-B8-BA-01-86-1A-61-80-A7-DF-46"));
}

}
}
