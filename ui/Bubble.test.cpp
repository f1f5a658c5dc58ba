#include "ui/Bubble.h"
#include "app/TestGame.h"
#include "ui/elements/PopupData.h"
#include "ui/elements/PopupText.h"
#include "ui/UiManager.h"
#include <gtest/gtest.h>

namespace Bramblewick {
namespace {

using namespace Engine;

struct Bubbles : testing::Test {
    TestGame game;
    World& world = game.world;
    SceneObject* canvas = nullptr;
    SceneObject* button = nullptr;
    ScreenSpaceInterfaceDialog* bubble = nullptr;
    int hidden = 0;

    void SetUp() override {
        game.core.CreateCore();
        canvas = world.scenes.Create("Canvas");
        canvas->tag = "MainCanvas";
        canvas->AddComponent<Canvas>();
        button = world.scenes.Create("Button", canvas);
        button->AddRect();
        auto* source = world.scenes.FindTemplate("ui/TextBubble");
        bubble = world.scenes.Instantiate(*source, canvas)->GetComponent<ScreenSpaceInterfaceDialog>();
        world.scheduler.SetTimeScale(0);
        game.Run(0.1);
    }
    ScreenSpaceAbstractDialog::Builder Ask() {
        return bubble->CreateBuilder()
            .SetText("From level 8 on")
            .SetOwnerTransform(button)
            .SetOnHide({&game.core, [this] { ++hidden; }});
    }
    float Alpha() { return bubble->GetComponent<CanvasGroup>()->alpha; }
    void Move(Vec2 place) {
        button->SetLocalPosition(Vec3(place, 0));
        game.Run(0.5);
    }
};

TEST_F(Bubbles, StandOnTheirAnchorUntilTheirTimeIsOver) {
    Move({100, 200});
    Ask().SetLifetime(2).Show();
    game.Run(1);
    EXPECT_EQ(Alpha(), 1);
    EXPECT_LT(glm::distance(bubble->object().localPosition(), button->localPosition()), 0.01f);
    EXPECT_EQ(bubble->GetComponentInChildren<Text>()->text, "From level 8 on");
    game.Run(2);
    EXPECT_FALSE(bubble->IsShowed());
    EXPECT_EQ(Alpha(), 0);
    EXPECT_EQ(hidden, 1);
}

TEST_F(Bubbles, OfAnimalsAreAsLargeAsTheirWords) {
    auto* source = world.scenes.FindTemplate("farm/AnimalBubble");
    auto* speech = world.scenes.Instantiate(*source)->GetComponentInChildren<ScreenSpaceAnimalDialog>();
    auto* words = speech->GetComponentInChildren<Text>();
    auto say = [&](const char* text) {
        speech->Hide();
        speech->CreateBuilder().SetOwnerTransform(button).SetText(text).Show();
        game.Run(0.2);
        EXPECT_EQ(words->Layout().FontSize(), words->style.size) << text;
        return speech->object().rect()->sizeDelta;
    };
    const Vec2 little = say("Moo!"), much = say("That is far too much for one line.");
    EXPECT_LT(little.x, much.x);
    EXPECT_LT(little.y, much.y);
    EXPECT_EQ(say("Moo!"), little);
}

TEST_F(Bubbles, WhoIsInterruptedHearsIt) {
    Ask().SetLifetime(0.5f).Show();
    game.Run(0.7);
    EXPECT_EQ(hidden, 0) << "it fades";
    Ask().Show();
    EXPECT_EQ(hidden, 1);
    EXPECT_TRUE(bubble->IsShowed());
}

TEST_F(Bubbles, KeepInsideTheScreenAndComeBackWithTheirAnchor) {
    auto* tail = bubble->GetComponentInChildren<Image>("Tail");
    Ask().SetKeepOnScreen(true).Show();
    game.Run(1);
    EXPECT_TRUE(tail->Enabled());
    Move({540 - 280 + 15, 0});  // 15 units too far to the right
    EXPECT_FLOAT_EQ(bubble->object().localPosition().x, 540 - 280);
    EXPECT_FALSE(tail->Enabled());
    EXPECT_EQ(Alpha(), 1);
    Move({900, 0});
    EXPECT_EQ(Alpha(), 0);
    EXPECT_EQ(hidden, 0) << "only for a while";
    Move({0, 0});
    EXPECT_EQ(Alpha(), 1);
    bubble->Hide();
    game.Run(1);
    EXPECT_EQ(hidden, 1);
}

TEST_F(Bubbles, GoWhenTheirAnchorMovesIfTheyAreTold) {
    Ask().SetHideOnMove(true).Show();
    game.Run(1);
    Move({0.4f, 0});  // less than a pixel
    EXPECT_TRUE(bubble->IsShowed());
    Move({5, 0});
    EXPECT_FALSE(bubble->IsShowed());
}

TEST_F(Bubbles, TextsRiseAndGoBackIntoThePool) {
    auto& ui = game.core.DiContainer().Resolve<UiManager>();
    ui.ShowTextPopup({.text = "There is no room left", .position = {540, 960}});
    game.Run(1);
    auto* popup = canvas->GetComponentInChildren<PopupText>(nullptr, false);
    ASSERT_TRUE(popup);
    EXPECT_NEAR(popup->object().localPosition().y, 50, 3);
    auto* text = popup->GetComponent<Text>();
    EXPECT_NEAR(text->color.a, 2 / 3.0f, 0.05f);
    game.Run(1.2);
    EXPECT_FALSE(canvas->GetComponentInChildren<PopupText>(nullptr, false));
}

}  // namespace
}
