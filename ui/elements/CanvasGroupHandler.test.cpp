#include "ui/elements/CanvasGroupHandler.h"
#include "engine/render/Screen.h"
#include "start/TestContent.h"
#include "ui/elements/CameraUtils.h"
#include <gtest/gtest.h>

namespace Bramblewick {
namespace {

using Handler = CanvasGroupHandler;

struct CanvasGroupTest : testing::Test {
    TestContent game;
    Handler* handler = game.world.scenes.Create("Panel")->AddComponent<Handler>();
    Engine::CanvasGroup* group = handler->object().AddComponent<Engine::CanvasGroup>();
    int shown = 0, hidden = 0;
};

TEST_F(CanvasGroupTest, TouchesAreOffFromTheBeginningOfAHideToTheEndOfAShow) {
    handler->Hide(0.5f, [&] { ++hidden; });
    EXPECT_FALSE(group->blocksRaycasts || group->interactable);
    game.Run(0.25);
    EXPECT_GT(group->alpha, 0);
    EXPECT_LT(group->alpha, 1);
    game.Run(0.4);
    EXPECT_EQ(group->alpha, 0);
    EXPECT_EQ(hidden, 1);
    handler->Show([&] { ++shown; });
    game.Run(0.1);
    EXPECT_FALSE(group->blocksRaycasts);
    game.Run(0.2);
    EXPECT_TRUE(group->blocksRaycasts && group->interactable && group->alpha == 1);
    EXPECT_EQ(shown, 1);
}

TEST_F(CanvasGroupTest, TheNextFadeReplacesOneUnderWay) {
    group->alpha = 0;
    handler->Show([&] { ++shown; });  // has not moved yet when it is taken back
    handler->Hide([&] { ++hidden; });
    game.Run(1);
    EXPECT_EQ(group->alpha, 0);
    EXPECT_FALSE(group->interactable);
    EXPECT_EQ(shown, 0);
    EXPECT_EQ(hidden, 1);
}

TEST_F(CanvasGroupTest, OnlyWhatTheSettingsNameChanges) {
    group->alpha = 0.5f;
    group->interactable = group->blocksRaycasts = false;
    handler->Show({Handler::Setting::Raycast}, [&] { ++shown; });
    EXPECT_TRUE(group->blocksRaycasts && !group->interactable && group->alpha == 0.5f && shown == 1);
    handler->Hide(Handler::DefaultInstantlySettings, [&] { hidden += group->blocksRaycasts ? 1 : 10; });
    EXPECT_EQ(hidden, 1);  // told before touches are switched off
    EXPECT_TRUE(group->alpha == 0 && !group->blocksRaycasts);
}

TEST(CameraUtils, PlacesOnTheMainCanvas) {
    TestContent game;
    Engine::Screen::Of(game.world).Resize(540, 960);
    Engine::Screen::Of(game.world).dpi = 320;
    EXPECT_EQ(CameraUtils::PXToDP(game.world, 160), 80);
    auto* canvas = game.world.scenes.Create("Canvas");
    canvas->tag = "MainCanvas";
    canvas->AddComponent<Engine::Canvas>();
    auto point = CameraUtils::GetCanvasPoint(game.world, {540, 960});
    EXPECT_EQ(point, Engine::Vec2(540, 960));  // the right upper corner, in units of the canvas from its middle

    auto* panel = game.world.scenes.Create("Panel", canvas);
    panel->AddRect().sizeDelta = {100, 100};
    for (auto [x, visible] : {std::pair{0.f, true}, {589.f, true}, {591.f, false}}) {
        panel->rect()->anchoredPosition = {x, 0};
        canvas->GetComponent<Engine::Canvas>()->Layout();
        EXPECT_EQ(CameraUtils::IsVisible(*panel), visible) << x;
    }
}

}
}
