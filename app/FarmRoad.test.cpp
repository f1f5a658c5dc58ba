#include "app/FarmPlayer.h"
#include "services/ButtonBackController.h"

namespace Bramblewick::Farm {
namespace {

using Info::AnimalType, Info::BuildingType;

constexpr Engine::Vec2 tool{540, 221};

// A newcomer's first evening: stars from levels, all spent with one finger, and the game killed after each step.
struct FarmRoad : FarmPlayer {
    AnimalView* Pig() { return farm->GetAnimalByType(AnimalType::Pig_Orange); }
    void Win() {
        road->WinLevel();
        AtHome();
    }
    void Care() {  // from the board, until it grows
        Pay(firstTask);
        road->Until("the close-up", [&] { return Pig()->IsZoomed(); });
        road->Pass(2);
        Look("hungry");
        const int level = Pig()->Info().Level;
        for (int i = 0; i < 40 && Pig()->Info().Level == level; ++i) {  // thrown food, then a sponge
            road->Finger(Engine::PointerPhase::Down, tool);
            for (int j = 0; j < 20 && level; ++j)
                road->Finger(Engine::PointerPhase::Move, {540 + 150 * std::sin(j), 960 + 150 * std::cos(j)});
            road->Finger(Engine::PointerPhase::Up, level ? Engine::Vec2(540, 960) : tool);
            road->Pass(0.3);
        }
        EXPECT_EQ(Pig()->Info().Level, level + 1);
        road->Pass(1);
        Look("grows");
        road->Pass(5);
        Look("grown");
    }
};

TEST_F(FarmRoad, EachStarEndsInSomethingThatStays) {
    Restart();
    Look("first home");
    Win();
    EXPECT_EQ(Stars(), 2);
    Look("two stars");
    Restart();
    EXPECT_EQ(Stars(), 2);

    Pay(firstTask);
    road->Until("the pig", [&] { return Pig() && Pig()->IsZoomed(); });
    road->Pass(3);
    Look("name it");
    Restart();  // in the midst of its welcome: it has come, and has some name
    ASSERT_TRUE(Pig());
    EXPECT_FALSE(Pig()->Info().Name.empty());
    EXPECT_EQ(Stars(), 0);
    for (int i = 0; i < 2; ++i) {  // chosen, then looked at closely
        TapOn(*Pig());
        road->Pass(3);
    }
    TapInCloseUp("ChangeNameButton");
    TapInCloseUp("EditNameButton");
    auto* field = CloseUp().GetComponentInChildren<Engine::InputField>("RenameText");
    field->SetText("");
    road->world.FindService<Engine::Input>()->Text("Big Ben");
    road->Pass(0.2);
    Look("named");
    TapInCloseUp("ConfirmButton");
    road->Pass(4);
    Look("renamed");
    TapInCloseUp("UnlockButton");
    road->Until("the way back", [&] { return !Pig()->IsZoomed() && Free(); });
    road->Pass(2);
    Look("with pig");
    Restart();
    ASSERT_TRUE(Pig());
    EXPECT_EQ(Pig()->Info().Name, "BigBen");
    EXPECT_EQ(Stars(), 0);

    Win();
    int stars = Stars();
    Pay(firstTask);
    road->Until("the close-up", [&] { return Pig()->IsZoomed(); });
    road->Pass(2);
    road->TapAt(tool);
    road->Pass(3);
    road->Get<ButtonBackController>().TryProcessEscapeActions();
    road->Until("the way back", [&] { return !Pig()->IsZoomed() && Free(); });
    road->Pass(2);
    Look("broken off");
    EXPECT_EQ(Stars(), stars);
    Care();
    TapInCloseUp("UnlockButton");
    road->Pass(3);
    Restart();
    EXPECT_EQ(Pig()->Info().Level, 1);
    EXPECT_EQ(Stars(), stars - 2);

    Win();
    stars = Stars();
    Care();
    TapInCloseUp("ConfirmAccessoryButton");
    EXPECT_FALSE(Pig()->Controller()->Info().Accessory.empty());
    road->Pass(1);
    Look("dressed");
    road->Pass(5);
    TapInCloseUp("UnlockButton");
    road->Pass(10);  // the board comes by itself, with its gift
    Look("gift");
    road->TapAt({540, 960});
    road->Pass(3);
    const int diamonds = road->Get<Wallet>().Diamonds();
    Restart();
    EXPECT_EQ(road->Get<Wallet>().Diamonds(), diamonds + 10) << "the gift, and the first day's present";
    EXPECT_EQ(Pig()->Info().Level, 2);
    EXPECT_EQ(Stars(), stars - 3);

    Win();
    stars = Stars();
    for (bool killed : {true, false}) {
        Pay(nextLand);
        road->Pass(3);
        Look("brambles go");
        if (!killed)
            road->Pass(10);
        Restart();
        const bool isOpen = !farm->GetBuildingByType(BuildingType::Blocker_0);
        EXPECT_EQ(Stars(), isOpen ? stars - 3 : stars);
        if (isOpen)
            break;
        EXPECT_TRUE(killed);
    }
    EXPECT_TRUE(farm->GetBuildingByType(BuildingType::Zone_1_Unlocked));
    Look("second land");
}

}
}
