#include "farm/objects/animals/AnimalGraphics.h"
#include "app/TestGame.h"
#include "framework/core/SceneObjectPool.h"
#include <gmock/gmock.h>

namespace Bramblewick::Farm::MapObjects::Animals {
namespace {

struct AnimalGraphicsTest : testing::Test, TestGame {
    using TestGame::Run;
    SceneObjectPool* pool = nullptr;
    Info::AnimalInfo info;
    Settings::FarmAnimalSettingsItem::Level level;
    AnimalGraphics* cow = nullptr;
    std::vector<std::string> story;

    void SetUp() override {
        core.Init();
        pool = &Get<SceneObjectPool>();
        info.Type = Info::AnimalType::Cow_Black;
        info.Level = 2;
        level.Body = "farm/animals/Cow_2";
        level.Accessory = "hat";
        cow = Make();
    }
    AnimalGraphics* Make() { return AnimalGraphics::Generate(info, level, *pool, nullptr); }
    Callback<> Note(std::string what) {
        return {cow, [this, what] { story.push_back(what); }};
    }
    float Alpha() const { return cow->AnimalMeshRenderer()->Properties().GetColor("_Color").a; }
    std::string Worn() const {
        std::string names;
        for (auto& child : cow->object().children())
            if (child->ActiveSelf() && child->GetComponent<FigureWear>())
                names += child->name;
        return names;
    }
};

TEST_F(AnimalGraphicsTest, AnInterruptedFadeNeverEnds) {
    cow->FadeOut(false, Note("out"));
    Run(0.25);
    EXPECT_NEAR(Alpha(), 0.25f, 0.2f);
    cow->FadeIn(false, Note("in"));
    EXPECT_EQ(Alpha(), 0) << "each fade begins from its other end";
    Run(1);
    EXPECT_EQ(Alpha(), 1);
    EXPECT_THAT(story, testing::ElementsAre("in"));
}

TEST_F(AnimalGraphicsTest, WearsWhatItHas) {
    EXPECT_EQ(Worn(), "Hat") << "of its level";
    cow->SetAccessory("bow");
    EXPECT_EQ(Worn(), "Bow");
    cow->SetAccessory("crown of thorns");
    EXPECT_EQ(Worn(), "") << "it has no such thing";
    EXPECT_TRUE(cow->HasAccessory());
    EXPECT_GE(cow->SelectableAccessories().size(), 5u) << "the player chooses among five";

    cow->Dispose(*pool, false);
    info.Accessory = "scarf";
    EXPECT_EQ(Make(), cow) << "the pooled body";
    EXPECT_EQ(Worn(), "Scarf") << "the one that was chosen for this animal";
}

TEST_F(AnimalGraphicsTest, TheHighlightFadesWhileTheAnimalDoes) {
    auto light = [&] { return cow->AccessoryRenderers().at(0)->Properties().GetFloat("_HighlightFactor"); };
    cow->ActivateAccessoryHighlight();
    EXPECT_EQ(light(), 1);
    cow->FadeOutAccessoryHighlight(0.5f, 0.5f);
    cow->FadeOut(true);
    Run(0.75);
    EXPECT_NEAR(light(), 0.3f, 0.25f);
    Run(0.5);
    EXPECT_EQ(light(), 0);
}

TEST_F(AnimalGraphicsTest, GivesPlacesOnItsBody) {
    cow->object().SetLocalPosition({3, 0, 4});
    Vec3 foot = cow->object().WorldPosition();
    EXPECT_EQ(cow->GetSlotPosition("nowhere"), foot);
    EXPECT_EQ(cow->GetRandomSlotPosition("nowhere"), foot);
    EXPECT_GT(cow->GetSlotPosition("eating_slot").y, foot.y + 0.5f);
    int first = 0;
    for (int i = 0; i < 200; ++i) {
        Vec3 place = cow->GetRandomSlotPosition("jump_slot");
        first += place == cow->GetSlotPosition("jump_slot_1");
        EXPECT_TRUE(place == cow->GetSlotPosition("jump_slot_1") || place == cow->GetSlotPosition("jump_slot_2"));
    }
    EXPECT_NEAR(first, 100, 40);
}

}
}
