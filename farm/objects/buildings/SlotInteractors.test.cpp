#include "farm/objects/buildings/SlotInteractors.h"
#include "farm/objects/animals/FarmAnimalView.h"
#include "farm/objects/animals/TestAnimal.h"
#include <gtest/gtest.h>

namespace Bramblewick::Farm::MapObjects::Buildings::SlotInteractors {
namespace {

struct Slots : testing::Test, FarmViewMiscHandler {
    TestGame game;
    Given<FarmViewMiscHandler> misc{game, *this};
    void HideShopNotification() override {}
    std::string GetEnableToWalkArea() override { return {}; }
    void SetUp() override { game.core.CreateCore(); }

    FeederSlotInteractor& Feeder() {
        auto* object = game.world.scenes.Create("Feeder");
        for (auto* name : {"Heap", "Shoot"})
            game.world.scenes.Create(name, object);
        game.world.scenes.Create("FX", object)->AddComponent<WorldSpaceFX>();
        auto* feeder = object->AddComponent<FeederSlotInteractor>();
        feeder->foodObject.SetPath("Heap");
        feeder->shootTransform.SetPath("Shoot");
        feeder->worldSpaceFx.SetPath("FX");
        game.Run(0.02);
        return *feeder;
    }
};

TEST_F(Slots, AHeapGrowsAFifthWithEachPortion) {
    auto& feeder = Feeder();
    auto size = [&] { return feeder.foodObject->localScale().x; };
    EXPECT_FALSE(feeder.IsReadyToInteract());
    feeder.AddFood();
    EXPECT_FLOAT_EQ(size(), 1) << "at once";
    EXPECT_TRUE(feeder.IsReadyToInteract());
    for (float expected : {1.2f, 1.4f}) {
        feeder.AddFood();
        EXPECT_LT(size(), expected - 0.1f);
        game.Run(0.5);
        EXPECT_FLOAT_EQ(size(), expected);
    }
    for (int i = 0; i < 4; ++i)
        feeder.RemoveFood();
    game.Run(0.5);
    EXPECT_EQ(size(), 0);
}

TEST_F(Slots, FoodInFlightGoesWithTheAnimalButStillLands) {
    auto& feeder = Feeder();
    bool landed = false;
    feeder.ShootFood(*game.world.scenes.FindTemplate("farm/care/FoodApple"), {&feeder, [&] { landed = true; }});
    auto& flying = feeder.shootTransform->children();
    ASSERT_EQ(flying.size(), 1u);
    feeder.FreeAnimal();
    EXPECT_TRUE(flying.empty());
    game.Run(1.1);
    EXPECT_TRUE(landed);
    EXPECT_EQ(feeder.FoodCount, 1) << "a meal is taken when it begins";
}

TEST_F(Slots, AnAnimalIsGivenBackAsItCame) {
    auto& scenes = game.world.scenes;
    auto* farm = scenes.Create("Farm");
    auto& pig =
        *scenes.Instantiate(*scenes.FindTemplate("farm/AnimalView"), farm)->GetComponent<Animals::FarmAnimalView>();
    TestAnimal saved;
    saved.info.Type = Info::AnimalType::Pig_Orange;
    saved.info.Level = 1;
    pig.Init(saved.info, nullptr);
    pig.Activate(saved);
    auto* place = scenes.Create("Slot")->AddComponent<SlotInteractor>();
    place->Interact();
    EXPECT_TRUE(place->IsFree()) << "nobody was called";
    place->CallAnimal(pig);
    place->object().SetLocalScale(Engine::Vec3(0.02f));
    Engine::Tween::ScaleTo(place->object(), 1, 0.5f).Delayed(0.1f);
    place->OnAnimalArrivedToInteract();
    game.Run(1);
    EXPECT_FLOAT_EQ(glm::length(pig.object().WorldMatrix()[1]), 1) << "it has grown with the place";
    EXPECT_EQ(pig.object().parent(), &place->object());
    EXPECT_TRUE(pig.Locked());
    EXPECT_EQ(pig.ActiveSlotInteractor(), place);
    pig.object().SetLocalAngles({20, 70, 5});
    pig.object().SetLocalScale({2, 1, 1});
    place->FreeAnimal();
    EXPECT_EQ(pig.object().parent(), farm);
    EXPECT_NEAR(pig.object().LocalAngles().y, 70, 0.1f);
    EXPECT_NEAR(pig.object().LocalAngles().x, 0, 0.1f);
    EXPECT_EQ(pig.object().localScale(), Engine::Vec3(1));
    EXPECT_FALSE(pig.Locked());
    EXPECT_FALSE(pig.ActiveSlotInteractor());
    EXPECT_TRUE(place->IsFree());
}

}
}
