#include "farm/view/ui/InteractionZone.h"
#include "app/TestGame.h"
#include <gtest/gtest.h>

namespace Bramblewick::Farm::UI {

TEST(InteractionZone, EndsWhenRubbedEnoughOrAfterAPause) {
    TestGame game;
    game.core.CreateCore();
    auto* zone = game.world.scenes.Create("Zone")->AddComponent<InteractionZone>();
    zone->targetValue = 100;
    std::vector<bool> ends;
    zone->InteractionFinished.Add(zone, [&](bool enough) { ends.push_back(enough); });
    Engine::PointerEvent finger;
    auto rub = [&](int steps) {
        for (int i = 0; i < steps; ++i) {
            finger.position.x += 10;
            game.Run(1 / 60.0);
        }
    };
    zone->OnPointerEnter(finger);
    rub(5);
    game.Run(0.9);
    EXPECT_TRUE(ends.empty());
    game.Run(0.2);
    EXPECT_EQ(ends, std::vector{false});
    rub(20);
    EXPECT_EQ(ends.size(), 1u) << "the finger has to come anew";
    zone->OnPointerEnter(finger);
    rub(6);
    EXPECT_EQ(ends, (std::vector{false, true})) << "what was rubbed before counts";
}

}
