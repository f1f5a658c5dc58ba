#include "app/FarmPlayer.h"
#include "app/GrownFarm.h"
#include "farm/objects/animals/AnimalGraphics.h"
#include "farm/objects/animals/FarmAnimalView.h"
#include "services/ButtonBackController.h"

namespace Bramblewick::Farm {
namespace {

// Somebody who never waits: taps, strokes and the back key come in the midst of all that an animal does.
struct RestlessVisit : FarmPlayer {
    Engine::Random random{2};
    void Back() { road->Get<ButtonBackController>().TryProcessEscapeActions(); }
    void Hurry(float most) { road->Pass(random.Range(0.02f, most)); }
    void Touch() {
        switch (random.Range(0, 3)) {
        case 0: return road->TapAt(middle);
        case 1: return Back();
        default:
            const Engine::Vec2 to = middle + Engine::Vec2(random.Range(-400, 400), 0);
            Drag(middle, to, 0.2);
            Lift(to);
        }
    }
};

TEST_F(RestlessVisit, MayNameANewAnimalBeforeTheCameraIsThere) {
    Restart();
    Info::AnimalInfo pig;
    pig.Type = Info::AnimalType::Pig_Pink;
    pig.SpawnLocation = "Farm";
    Own<FarmControllerAnimalHandler>().AddAnimal(pig);
    road->Pass(0.6);
    Back();
    road->Pass(5);
    EXPECT_TRUE(Eye().IsLocking()) << "it says hello";
    road->TapAt(middle);
    road->Pass(5);
    EXPECT_FALSE(Eye().IsLocking());
    EXPECT_TRUE(Free());
}

TEST_F(RestlessVisit, LeavesEveryAnimalToItsLife) {
    GrowFarm(folder.path, 3, 12);
    Restart();
    for (int round = 0; round < 30; ++round) {
        auto* visited = random.Pick(farm->Animals());
        if (random.Coin())
            visited->StartSleeping();
        for (int i = 0; i < 2; ++i) {
            Hurry(2);
            TapOn(*visited);
        }
        for (int i = random.Range(0, 5); i > 0; --i) {
            Hurry(2);
            Touch();
        }
        for (int i = 0; i < 5 && Eye().IsLocking(); ++i) {
            Back();
            road->Pass(3);
        }
        road->Pass(10);
        for (auto* one : farm->Animals()) {
            auto& animal = static_cast<MapObjects::Animals::FarmAnimalView&>(*one);
            if (animal.ActiveSlotInteractor())
                continue;  // in its tub
            SCOPED_TRACE(animal.Info().Name + " after " + visited->Info().Name + ", round " + std::to_string(round));
            road->Until("the end of its words", [&] { return animal.StateMachine().StateName() != "Looking"; }, 10);
            EXPECT_THAT(animal.StateMachine().StateName(),
                testing::AnyOf("Static", "Selection", "Moving", "Running", "Sleeping", "Awakening"));
            EXPECT_FALSE(animal.Locked() || animal.IsZoomed() || animal.IsInvisible());
            EXPECT_EQ(animal.Graphics()->AnimalMeshRenderer()->Properties().GetColor("_Color").a, 1);
            EXPECT_NEAR(animal.Position().y, 0, 0.01f);
        }
    }
}

}
}
