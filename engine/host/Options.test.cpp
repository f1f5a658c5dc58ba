#include "engine/host/Options.h"

#include <gtest/gtest.h>
#include <vector>

using namespace Engine;

namespace {

Options Parse(std::vector<const char*> arguments) {
    arguments.insert(arguments.begin(), "bramblewick");
    return ParseOptions(int(arguments.size()), arguments.data());
}

TEST(Options, AreReadInBothSpellings) {
    const Options options =
        Parse({"--scene", "Farm", "--level=12", "--seed", "18446744073709551615", "--frames=60", "--screenshot",
            "a.png", "--size=1080x1920", "--headless", "--data", "saves", "--server=http://localhost:8080/?a=b"});
    EXPECT_EQ(options.scene, "Farm");
    EXPECT_EQ(options.level, 12);
    EXPECT_EQ(options.seed, 18446744073709551615u);
    EXPECT_EQ(options.frames, 60);
    EXPECT_EQ(options.screenshot, "a.png");
    EXPECT_EQ(options.width, 1080);
    EXPECT_EQ(options.height, 1920);
    EXPECT_TRUE(options.headless);
    EXPECT_EQ(options.data, "saves");
    EXPECT_EQ(options.server, "http://localhost:8080/?a=b");
}

TEST(Options, ExplainMistakes) {
    const std::vector<std::vector<const char*>> mistakes = {
        {"--nonsense"},
        {"farm"},
        {"--level"},
        {"--level", "0"},
        {"--level", "3x"},
        {"--level", "99999999999"},
        {"--seed", "-1"},
        {"--frames", ""},
        {"--size", "1080"},
        {"--size", "0x5"},
        {"--size", "10x10x10"},
        {"--headless=no"},
        {"--screenshot", "a.jpg"},
        {"--server", "localhost"},
        {"--data="},
    };
    for (const auto& mistake : mistakes) {
        try {
            Parse(mistake);
            ADD_FAILURE() << mistake.front() << " was taken";
        } catch (const OptionsError& error) {
            const std::string name = std::string(mistake.front()).substr(0, std::string(mistake.front()).find('='));
            EXPECT_NE(std::string(error.what()).find(name), std::string::npos) << error.what();
        }
    }
}

TEST(OptionsDeathTest, EndTheProgramWithAStatusThatTells) {
    const char* wrong[] = {"bramblewick", "--level", "none"};
    EXPECT_EXIT(ParseOptionsOrExit(3, wrong), testing::ExitedWithCode(2), "--level can't be \"none\"");
    const char* help[] = {"bramblewick", "--help"};
    EXPECT_EXIT(ParseOptionsOrExit(2, help), testing::ExitedWithCode(0), "");
}

}
