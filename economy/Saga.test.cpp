#include "economy/SagaController.h"
#include "framework/core/TestCore.h"
#include "framework/link/Module.h"
#include "framework/persistence/Module.h"
#include "match3/mechanics/Module.h"
#include "match3/view/LevelChoice.h"
#include <gtest/gtest.h>

namespace Bramblewick {
void EconomyModule(Injectables& module);
namespace {

TEST(Saga, GoesOnLevelByLevelAndRefusesWhatThereIsNot) {
    Lodestar::TestCore game({&Lodestar::PersistenceModule, &Lodestar::LinkModule,
        [](Injectables& m) {
            m.Singleton<Match3::View::LevelChoice, Match3::View::LevelChoice, LevelStarter>();
            m.Singleton<Match3::Match3GameDesign>();
        },
        &EconomyModule});
    game.core.CreateCore();
    auto& design = game.Get<Match3::Match3GameDesign>();
    design.settings.maxProceedLevel = 4;
    auto& saga = dynamic_cast<Saga::SagaController&>(game.Get<SagaInfo>());
    auto& next = game.Get<Match3::View::LevelChoice>().next;
    EXPECT_EQ(saga.ProceedLevel(), 1);
    saga.GoToNext();
    EXPECT_EQ(saga.ProceedLevel(), 2);
    EXPECT_EQ(next.level, 2);
    for (int refused : {0, -3, 5})
        saga.GoToLevel(refused);
    EXPECT_EQ(saga.ProceedLevel(), 2);
    saga.GoToLevel(4);
    EXPECT_EQ(saga.ProceedLevel(), 4);
    EXPECT_EQ(next.level, 3);  // all are won: the last one again
}

}
}
