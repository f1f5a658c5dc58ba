#include "economy/ResourceInventoryController.h"
#include "framework/core/TestCore.h"
#include "windows/FriendFarmPanel.h"
#include "windows/FriendWindows.h"
#include "windows/TestGeneralWindows.h"

namespace Bramblewick {
namespace {

using Engine::Toggle;

struct Friends : GeneralWindows {
    Engine::Object owner;
    std::vector<std::string> picked;
    std::vector<FriendInfo> all{{"a", "", "Anna", 3}, {"b", "", "Ben", 12}, {"c", "", "Cleo", 40}};
    static void TapRow(Component& window, std::size_t row, const char* part) {
        window.GetComponentInChildren<ListView>()->Views().at(row)->GetElement<Engine::Button>(part).onClick();
    }
};

TEST_F(Friends, ThoseWhoAreTickedAreAsked) {
    auto* window = Open<HelpRequestFriendList>(
        "HelpRequestFriendList", {.Data = HelpRequestFriendList::Data{all, "ui/resource_carrot"}});
    ASSERT_TRUE(window);
    window->FriendsSelected.Add(&owner, [this](auto& ids) { picked = ids; });
    Tap(*window, "Panel/All");
    auto& rows = window->GetComponentInChildren<ListView>()->Views();
    EXPECT_EQ(rows.at(1)->GetElement<Engine::Text>("level").text, "12");
    rows.at(1)->GetElement<Toggle>("toggle").SetOn(false);
    Tap(*window, "Panel/MainButton/Face");
    EXPECT_EQ(picked, (std::vector<std::string>{"a", "c"}));
    game.Run(1);
    EXPECT_FALSE(ui->HasActiveDialogs());

    window = Open<HelpRequestFriendList>("HelpRequestFriendList", {.Data = HelpRequestFriendList::Data{all, ""}});
    Tap(*window, "Panel/MainButton/Face");
    EXPECT_TRUE(picked.empty()) << "nobody is ticked when it opens again";
}

TEST_F(Friends, OneIsPickedAndASecondTapTakesHimBack) {
    std::string id;
    for (int taps : {1, 2}) {
        auto* window = Open<SelectFriendWindow>("SelectFriendWindow", {.Data = all});
        ASSERT_TRUE(window);
        window->FriendSelected.Remove(&owner);
        window->FriendSelected.Add(&owner, [&](const std::string& picked) { id += picked; });
        TapRow(*window, 0, "click_area");
        for (int i = 0; i < taps; ++i)
            TapRow(*window, 1, "click_area");
        Tap(*window, "Panel/MainButton/Face");
        game.Run(1);
        EXPECT_FALSE(ui->HasActiveDialogs());
    }
    EXPECT_EQ(id, "b");
}

struct Neighbour : FriendFarmStateReporter, FarmControllerNameHandler {
    bool hungry = true;
    bool IsAnimalsHungry() const override { return hungry; }
    std::string Name() const override { return "Anna's farm"; }
};

TEST(FriendFarm, OffersFoodOnlyToHungryAnimals) {
    TestGame game;
    Neighbour anna;
    game.core.Mock<FriendFarmStateReporter>(anna, "FriendFarm");
    game.core.Mock<FarmControllerNameHandler>(anna, "FriendFarm");
    game.core.CreateCore();
    auto* canvas = game.world.scenes.Create("Canvas");
    canvas->AddComponent<Engine::Canvas>();
    auto& panel = *game.world.scenes.Instantiate(*game.world.scenes.FindTemplate("farm/FriendFarmPanel"), canvas)
                       ->GetComponent<UI::FriendFarmPanel>();
    auto text = [&](const char* name) { return panel.object().FindChild(name)->GetComponent<Engine::Text>()->text; };
    panel.Show();
    EXPECT_EQ(text("Plate/Name"), "Anna's farm");
    EXPECT_TRUE(panel.object().FindChild("Feed")->ActiveSelf());
    anna.hungry = false;
    panel.UpdateFeedBtnState();
    EXPECT_FALSE(panel.object().FindChild("Feed")->ActiveSelf());
    game.Get<Inventories::ResourceInventoryController>().Set(Wishes::Resource::Star, 77);
    game.Run(1.1);
    EXPECT_EQ(text("Stars/Number"), "77");
    bool left = false;
    panel.ExitBtnClicked.Add(&panel, [&] { left = true; });
    panel.object().FindChild("Exit")->GetComponent<Engine::Button>()->onClick();
    EXPECT_TRUE(left);
}

}
}
