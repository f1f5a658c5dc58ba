/*
 * Checks the figure settings against the sprites that the asset service can find, then shows
 * figures from the template "farm/Figure" to measure them. The tests share one set-up: the core is
 * initialised first and the settings are fetched after it, so `settings` is null until then. The
 * picture test reads only the data, while the height and slot tests go through Make, which gives
 * each figure an object of its own.
 */
#include "farm/figures/Figure.h"
#include "app/TestGame.h"
#include "kinds/AnimalType.h"
#include <gtest/gtest.h>

namespace Bramblewick::Farm {
namespace {

struct Figures : testing::Test, TestGame {
    Assets* assets = world.FindService<Assets>();
    FigureSettings* settings = nullptr;

    void SetUp() override {
        core.Init();
        settings = &Get<FigureSettings>();
    }
    Figure& Make(const std::string& name, const std::string& look = {}) {
        auto* object = world.scenes.Instantiate(*world.scenes.FindTemplate("farm/Figure"));
        auto& figure = *object->GetComponent<Figure>();
        figure.Show(name, look);
        return figure;
    }
};

TEST_F(Figures, HaveAllTheirPictures) {
    for (auto* bundle : {"event/adventure", "farm/tropicalfarm_db"})
        assets->Mount(Engine::FolderSource("assets/bundles/" + std::string(bundle) + "/resources"));
    for (auto& figure : settings->figures) {
        // Find returns the first figure of a name, so a second one with the same name yields
        // another address here.
        EXPECT_EQ(settings->Find(figure.name), &figure) << "another one has the name " << figure.name;
        for (auto& part : figure.parts) {
            std::string name = figure.name + (part.name.empty() ? "" : "_" + part.name);
            auto layers = part.layers.empty() ? std::vector<std::string>{"own"} : part.layers;
            for (auto& layer : layers) {
                // The layer "own" adds nothing: for "cow_grown", a part "head" with the layers
                // "own" and "spots" would need "cow_grown_head" and "cow_grown_head_spots".
                std::string sprite = name + (layer == "own" ? "" : "_" + layer);
                EXPECT_TRUE(assets->HasSprite(figure.atlas + '/' + sprite)) << figure.atlas << ' ' << sprite;
                if (std::string close = "farm/large/" + figure.name; assets->Has("atlases/" + close + ".json"))
                    EXPECT_TRUE(assets->HasSprite(close + '/' + sprite)) << close << ' ' << sprite;
            }
        }
    }
    for (auto& [thing, slot] : settings->wear)
        for (auto* atlas : {"farm/animals", "farm/large/wear"})
            EXPECT_TRUE(assets->HasSprite(atlas + ("/wear_" + thing))) << thing;
}

TEST_F(Figures, ShowEveryAnimalAtEveryAge) {
    using enum Info::AnimalType;
    // After Cow_Black the count jumps to Sheep_Event; whatever lies between is left out.
    for (int type = int(Sheep_White); type <= int(Cow_Event);
        type = type == int(Cow_Black) ? int(Sheep_Event) : type + 1) {
        std::string look = ToText(Info::AnimalType(type)), kind = look.substr(0, look.find('_'));
        if (look == std::to_string(type))
            continue;  // a gap in the numbers
        kind[0] = char(std::tolower(kind[0]));
        EXPECT_TRUE(settings->looks.contains(look)) << look;
        float height = 0;
        for (auto* age : {"_baby", "_young", "_grown"}) {
            auto& figure = Make(kind + age, look);
            // The height starts at 0, so a baby need only be above 0; after a baby of 1 the young
            // one must be over 1.1.
            EXPECT_GT(figure.Height(), height * 1.1f) << "grows: " << look << age;
            height = figure.Height();
        }
    }
}

TEST_F(Figures, KeepTheirPlaceForFoodAtTheMouth) {
    auto& cow = Make("cow_grown", "Cow_Black");
    Vec3 standing = cow.SlotPosition("eating");
    cow.pose.headDown = 0.1f;
    EXPECT_NEAR(cow.SlotPosition("eating").y, standing.y - 0.1f * cow.Height(), 1e-4);
    // The new pose also puts headDown back to 0, so only the lift counts: at a height of 2 the
    // slot rises by 1.
    cow.pose = {.lift = 0.5f};
    EXPECT_NEAR(cow.SlotPosition("eating").y, standing.y + 0.5f * cow.Height(), 1e-4);
    EXPECT_EQ(cow.SlotPosition("nowhere"), Vec3(0));
}

}
}
