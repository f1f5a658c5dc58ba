/*
 * Builds UI templates under a bare canvas and uses them as a game would: filling lists, tapping
 * buttons, dragging and letting time run. Each test gets a fresh game from the fixture, makes its
 * template with Make and checks what can be seen afterwards. TearDown adds a check that no errors
 * were gathered on the way.
 */
#include "app/TestGame.h"
#include "engine/render/Camera.h"
#include "ui/elements/AlertView.h"
#include "ui/elements/DropPanel.h"
#include "ui/elements/ListView.h"
#include "ui/elements/SwipeClose.h"
#include "ui/elements/TabView.h"
#include "ui/rewards/RewardIconBehaviour.h"
#include "ui/rewards/ScreenSpaceTrailController.h"
#include <gmock/gmock.h>

namespace Bramblewick {
namespace {

using namespace Engine;

// Takes the place of a real panel: it sits on the canvas, where SwipeClose finds it by searching
// upwards from inside the template.
struct Drawer : Component, ClosablePanel {
    COMPONENT(Drawer, Component, ClosablePanel)
    void Close() override { closed = true; }
    bool closed = false;
};

// The pieces that no scene has yet, each used once as whoever places it will use it.
struct Templates : testing::Test {
    TestGame game;
    SceneObject* canvas = nullptr;
    void SetUp() override {
        game.core.CreateCore();
        canvas = game.world.scenes.Create("Canvas");
        canvas->AddComponent<Canvas>();
    }
    void TearDown() override { EXPECT_THAT(game.errors, testing::IsEmpty()); }
    // The name must belong to a known template, since the result of the search is dereferenced
    // unchecked.
    SceneObject* Make(const char* name) {
        return game.world.scenes.Instantiate(*game.world.scenes.FindTemplate(name), canvas);
    }
};

TEST_F(Templates, ATabPanelHasItsListsAndIsSwipedAway) {
    canvas->AddComponent<Drawer>();
    auto* panel = Make("ui/lists/TabPanel");
    for (auto* page : {"Animals", "Decorations", "Goods"}) {
        panel->GetComponent<TabView>()->SelectTab(page);
        auto* shelf = panel->FindChild("Pages")->FindChild(page)->GetComponent<ListView>();
        // The fill action must be set for each page's list, as every page has a ListView of its
        // own.
        shelf->SetFillAction<std::string>([](const std::string& name, ListElement& row) {
            row.GetElement<Image>("icon").sprite = "ui/icon_gift";
            row.GetElement<Text>("name").SetText(name);
            row.GetElement<Button>("button").interactable = true;
        });
        shelf->SetValues<std::string>({"a", "b"});
        game.Run(0.3);
        // The second row is checked, so a list that shows just its first value fails.
        EXPECT_TRUE(shelf->Views().at(1)->object().ActiveInHierarchy()) << page;
    }
    auto& swipe = *panel->GetComponentInChildren<SwipeClose>();
    PointerEvent finger;
    auto drag = [&](float way) {
        finger.position.y = 500;
        swipe.OnBeginDrag(finger);
        finger.position.y -= way;
        // Ten steps of 0.02 s make 0.2 s, which is longer than the 0.1 s that SwipeClose waits
        // before it looks at the distance.
        for (int i = 0; i < 10; ++i) {
            game.Run(0.02);
            swipe.OnDrag(finger);
        }
        return canvas->GetComponent<Drawer>()->closed;
    };
    // The short drag has to come first, because the drawer never resets its flag. 80 pixels stay
    // under the limit of 100, 150 pass it.
    EXPECT_FALSE(drag(80));
    EXPECT_TRUE(drag(150));
}

TEST_F(Templates, TheDropPanelShowsOneZone) {
    auto* panel = Make("ui/DropPanel")->GetComponent<DropPanel>();
    // Joins the names of all visible zones, so two at once would give "InventoryGift" and fail the
    // comparison.
    auto zones = [&] {
        std::string shown;
        for (auto* zone : {"Inventory", "Gift", "Remove"})
            if (panel->object().FindChild(zone)->ActiveInHierarchy())
                shown += zone;
        return shown;
    };
    panel->Show(DropPanel::Mode::Inventory);
    EXPECT_EQ(zones(), "Inventory");
    panel->Show(DropPanel::Mode::Gift);
    EXPECT_EQ(zones(), "Gift");
    panel->SetupMockImage(true, {500, 200, 0}, "ui/resource_apple");
    panel->Hide();
    game.Run(0.6);
    EXPECT_FALSE(panel->object().ActiveSelf());
}

TEST_F(Templates, AnAlertAnswersAndIsGone) {
    auto* alert = Make("ui/AlertView")->GetComponent<AlertView>();
    std::string answers;
    alert->Init("Sell it?", {alert, [&] { answers += "yes "; }}, {alert, [&] { answers += "no "; }});
    // The same alert is shown twice, which also proves that it can be used again after an answer.
    for (auto* button : {"Panel/Submit/Face", "Panel/Decline"}) {
        alert->Show();
        game.Run(0.1);
        EngineDI::FindByMask(game.world, std::string("AlertView/") + button).GetComponent<Button>()->onClick();
        EXPECT_FALSE(alert->object().ActiveSelf());
    }
    // The whole string is compared, so a wrong order or an answer given twice is noticed too.
    EXPECT_EQ(answers, "yes no ");
}

TEST_F(Templates, IconsWithWordsFlyInAndOut) {
    // A Ptr, because the icon ends itself after flying out and the last check must see that
    // without touching a dead object.
    Ptr<RewardIconBehaviour> icon = Make("ui/rewards/WordIcon")->GetComponent<RewardIconBehaviour>();
    icon->SetData({"ui/icon_gift", {}, "A present!"});
    icon->Fly({{-300, -600, 0}, {0, 200, 0}}, 0.3f, Ease::OutQuad);
    // Longer than the flight of 0.3 s, so the icon has arrived and must be at its full size.
    game.Run(0.5);
    EXPECT_EQ(icon->object().localScale(), Vec3(1));
    icon->FlyOut(nullptr);
    game.Run(2.2);
    EXPECT_FALSE(icon);

    auto* camera = game.world.scenes.Create("Camera");
    camera->tag = "MainCamera";
    camera->AddComponent<Camera>();
    bool arrived = false;
    auto* trails = Make("ui/rewards/Trails")->GetComponent<ScreenSpaceTrailController>();
    // The target is a function and not a point, so a trail can ask for it again while it flies.
    trails->Fire("ui/icon_star", {0, 0, 0}, [] { return Vec3(1, 1, 0); }, 0.3f, {trails, [&] { arrived = true; }});
    game.Run(0.4);
    EXPECT_TRUE(arrived);
    EXPECT_EQ(trails->object().children().size(), 1u) << "only the template stays";
}

}
}
