#include "match3/view/TestMatch.h"
#include <filesystem>
#include <gtest/gtest.h>

namespace Bramblewick::Match3::View {
namespace {

// Whole levels as they should look, in match3/view/golden. Drivers differ in the last bit of a colour and along edges;
// whatever moves, goes missing or changes its colour covers far more. When a change is wanted, look at the new picture
// that a failure names, and copy it over the old one.
struct Golden {
    const char* name;
    int level, width, height;
};
const Golden pictures[] = {
    {"level3", 3, 360, 640},
    {"level24", 24, 360, 640},
    {"wide", 11, 640, 480},
    {"narrow", 14, 270, 630},
};

void PrintTo(const Golden& g, std::ostream* out) { *out << g.name; }

class GoldenPictures : public testing::TestWithParam<Golden> {};

TEST_P(GoldenPictures, LookTheSame) {
    auto& g = GetParam();
    TestMatch match({.level = g.level, .seed = 4}, g.width, g.height);
    match.graphics->drawToWindow = false;
    ASSERT_TRUE(match.RunUntilIdle());
    match.Run(1);
    match.graphics->drawToWindow = true;
    match.Frame();
    auto shot = match.graphics->Screenshot();
    auto path = std::string("match3/view/golden/") + g.name + ".png";
    double different =
        std::filesystem::exists(path) ? Engine::DifferentShare(shot, Engine::Picture::Load(path), 40) : 1;
    if (different > 0.002) {
        auto now = (std::filesystem::temp_directory_path() / (std::string("bramblewick-") + g.name + ".png")).string();
        shot.Save(now);
        ADD_FAILURE() << different * 100 << " % of " << path << " have changed: see " << now;
    }
}
INSTANTIATE_TEST_SUITE_P(
    Levels, GoldenPictures, testing::ValuesIn(pictures), [](auto& info) { return info.param.name; });

}
}
