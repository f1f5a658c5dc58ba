#include "engine/console/DeveloperGui.h"
#include "engine/console/Console.h"
#include "engine/input/Input.h"
#include "engine/render/Screen.h"
#include "engine/ui/Widgets.h"
#include <gtest/gtest.h>
#include <imgui/imgui.h>

namespace Engine {
namespace {

TEST(DeveloperGui, TakesItsTouchesAndLeavesTheOthers) {
    World world;
    UiModule(world);
    Screen::Of(world).Resize(1080, 1920);
    auto& gui = DeveloperGui::Of(world.journal);
    world.Step(0.01);
    EXPECT_FALSE(gui.Covers({100, 1800})) << "nothing is shown, nothing is made";

    int pressed = 0;
    gui.onGui.Add(&gui, [&] {
        ImGui::SetNextWindowPos({0, 0});
        ImGui::SetNextWindowSize({400, 400});
        ImGui::Begin("Cheats", nullptr, ImGuiWindowFlags_NoDecoration);
        if (ImGui::Button("Coins", {380, 380}))
            ++pressed;
        ImGui::End();
    });
    world.Step(0.01);
    world.Step(0.01);
    EXPECT_TRUE(gui.Covers({200, 1720}));
    EXPECT_FALSE(gui.Covers({200, 200}));
    auto& input = *world.FindService<Input>();
    for (auto phase : {PointerPhase::Down, PointerPhase::Up}) {
        input.Pointer(0, phase, {200, 1720});
        world.Step(0.01);
    }
    for (int i = 0; i < 3; ++i)
        world.Step(0.01);
    EXPECT_EQ(pressed, 1);
}

}
}
