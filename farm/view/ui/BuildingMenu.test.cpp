#include "app/TestGame.h"
#include "engine/ui/Widgets.h"
#include "farm/objects/buildings/BuildingView.h"
#include "farm/view/ui/BuildingContextMenu.h"
#include "farm/view/ui/ResourceTab.h"
#include "farm/world/FarmViewHandlers.h"
#include <gmock/gmock.h>

namespace Bramblewick::Farm::UI {
namespace {

using testing::ElementsAre;

struct BuildingMenu : testing::Test {
    TestGame game;
    BuildingContextMenu* menu = nullptr;
    void SetUp() override {
        game.core.CreateCore();
        game.world.scenes.Load("Farm");
        game.Run(2);
        auto& scenes = game.world.scenes;
        menu = scenes.Instantiate(*scenes.FindTemplate("farm/BuildingMenu"))
                   ->GetComponentInChildren<BuildingContextMenu>();
    }
    void TearDown() override { EXPECT_THAT(game.errors, testing::IsEmpty()); }
    BuildingView& Building(Info::BuildingType type) {
        return *game.world.scenes.FindComponent<FarmViewBuildingsHandler>()->GetBuildingByType(type);
    }
    std::vector<std::string> Shown() {
        std::vector<std::string> names;
        for (auto* button : menu->object().GetComponentsInChildren<BuildingContextMenuButton>(true))
            if (button->object().ActiveSelf())
                names.push_back(button->object().name);
        return names;
    }
};

TEST_F(BuildingMenu, FollowsTheBuildingAndTellsWhatWasPressedForIt) {
    auto& kennel = Building(Info::BuildingType::DogHouse);
    auto& brambles = Building(Info::BuildingType::Blocker_0);
    int shown = 0;
    Callback<> count{menu, [&] { ++shown; }};
    menu->Activate(kennel, BuildingContextMenu::Mode::Standard);
    menu->Show(count);
    EXPECT_THAT(Shown(), ElementsAre("Move", "Detail", "PutToInventory"));
    game.Run(0.1);
    auto place = menu->object().WorldPosition();

    menu->Activate(brambles, BuildingContextMenu::Mode::Persistent_Building);
    menu->Show(count);
    EXPECT_THAT(Shown(), ElementsAre("Move", "Detail"));
    EXPECT_EQ(shown, 2);
    game.Run(0.1);
    EXPECT_NE(menu->object().WorldPosition(), place);

    BuildingView* of = nullptr;
    BuildingMenuButtonType pressed{};
    menu->OnClickButtonAction = {menu, [&](BuildingMenuButtonType type, BuildingView* building) {
                                     pressed = type;
                                     of = building;
                                 }};
    menu->object().FindChild("Detail")->GetComponent<Engine::Button>()->onClick();
    EXPECT_EQ(pressed, BuildingMenuButtonType::Detail);
    EXPECT_EQ(of, &brambles);

    menu->SetIsItEditMode(true);
    EXPECT_THAT(Shown(), ElementsAre());
    menu->Show(count);
    EXPECT_THAT(Shown(), ElementsAre());
    EXPECT_EQ(shown, 2);
}

TEST_F(BuildingMenu, TheBarnShowsWhatItHolds) {
    auto& scenes = game.world.scenes;
    auto* tab = scenes.Instantiate(*scenes.FindTemplate("farm/ResourceTab"), scenes.Find("Hud"))
                    ->GetComponent<Barn::ResourceTab>();
    tab->SetValues({{Wishes::Resource::Apple, 3}, {Wishes::Resource::Comb, 12}});
    auto& row = *tab->GetComponent<ListView>()->Views().at(1);
    EXPECT_EQ(row.GetElement<Engine::Text>("count").text, "12");
    EXPECT_EQ(row.GetElement<Engine::Image>("image").sprite, Engine::SpriteRef("ui/resource_comb"));
    EXPECT_EQ(row.GetComponent<Barn::ResourceListElement>()->Item.resource, Wishes::Resource::Comb);
}

}
}
