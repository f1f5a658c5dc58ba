#include "ui/elements/ListView.h"
#include "app/TestGame.h"
#include "ui/elements/TabView.h"
#include <gtest/gtest.h>

namespace Bramblewick {
namespace {

using namespace Engine;

struct Lists : testing::Test {
    TestGame game;
    SceneObject* canvas = nullptr;
    void SetUp() override {
        game.core.CreateCore();
        canvas = game.world.scenes.Create("Canvas");
        canvas->AddComponent<Canvas>();
    }
    SceneObject* Make(const char* text) {
        auto source = game.world.scenes.ParseTemplate(text, "test");
        return game.world.scenes.Instantiate(*source, canvas);
    }
};

TEST_F(Lists, KeepTheirRowsAndFillThoseThatAreShown) {
    auto* list = Make(R"({"name": "List", "rect": {"sizeDelta": [500, 100]}, "ScrollView": {"content": "Content"},
        "ListView": {"content": "Content", "element": "Row", "listType": "Horizontal"}, "children": [
        {"name": "Content", "rect": {"anchorMin": [0, 0.5], "anchorMax": [0, 0.5], "pivot": [0, 0.5]}, "LayoutGroup": {"axis": "Horizontal"}},
        {"name": "Row", "active": false, "rect": {"sizeDelta": [200, 100]},
         "ListElement": {"elements": [{"key": "name", "value": "Name"}, {"key": "gone", "value": "Nobody"}]},
         "children": [{"name": "Name", "rect": {}, "Text": {}}]}]})")
                     ->GetComponent<ListView>();
    list->SetFillAction<std::string>(
        [](const std::string& name, ListElement& row) { row.GetElement<Text>("name").SetText(name); });
    auto shown = [&] {
        std::string names;
        for (auto* row : list->Views())
            if (row->object().ActiveSelf())
                names += row->GetElement<Text>("name").text;
        return names;
    };
    list->SetValues<std::string>({"a", "b", "c", "d"});
    EXPECT_EQ(shown(), "abcd");
    EXPECT_EQ(list->object().FindChild("Content")->rect()->sizeDelta.x, 800);
    game.Run(0.1);
    list->SetSelection(4, true);
    EXPECT_EQ(list->StartPosition, Vec3(-250, 0, 0));
    EXPECT_EQ(list->object().ToLocal(list->GetLeftPosition()), Vec3(2 * (250 - 800) - 800, 0, 0));
    list->SetValues<std::string>({"e", "f"});
    EXPECT_EQ(shown(), "ef");
    EXPECT_EQ(list->Views().size(), 4u);

    auto message = [&](auto&& ask) -> std::string {
        try {
            ask(*list->Views()[0]);
        } catch (const Lodestar::CheckingException& error) {
            return error.what();
        }
        return "";
    };
    EXPECT_EQ(message([](auto& row) { row.template GetElement<Text>("age"); }), "Has no element with key \"age\"");
    EXPECT_EQ(message([](auto& row) { row.template GetElement<Text>("gone"); }),
        "Item in list element with key \"gone\" is null");
    EXPECT_EQ(message([](auto& row) { row.template GetElement<Image>("name"); }),
        "Item in list element with key \"name\" has no components with type \"Image\"");
}

TEST_F(Lists, TabsShowOnePageEach) {
    auto* tabs = Make(R"({"name": "Tabs", "rect": {}, "TabView": {"tabs": [
        {"button": "One", "tabObject": "Gems"}, {"button": "Two", "tabObject": "Offers"}]}, "children": [
        {"name": "One", "rect": {}, "Button": {}}, {"name": "Two", "rect": {}, "Button": {}},
        {"name": "Gems", "rect": {}}, {"name": "Offers", "active": false, "rect": {}}]})")
                     ->GetComponent<TabView>();
    std::string told;
    tabs->TabChanged.Add(&game.core, [&](const std::string& key) { told += key + " "; });
    auto shown = [&](const char* page) { return tabs->object().FindChild(page)->ActiveSelf(); };
    EXPECT_EQ(tabs->CurrentTab(), "Gems");
    tabs->SelectTab("Offers");
    EXPECT_TRUE(shown("Offers") && !shown("Gems"));
    tabs->SelectTab("Nothing");
    tabs->ShowTab("Nothing");
    EXPECT_FALSE(shown("Offers") || shown("Gems"));
    EXPECT_EQ(told, "Offers Nothing ");
}

}  // namespace
}
