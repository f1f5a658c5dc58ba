#include "framework/link/TimeComponent.h"
#include "framework/link/TimerManager.h"
#include "framework/persistence/TestSaves.h"
#include "match3/flow/TestRoad.h"
#include "match3/mechanics/Module.h"
#include "services/Rewards.h"
#include <gtest/gtest.h>

namespace Bramblewick::Match3 {
namespace {

using namespace std::chrono_literals;

struct LivesTest : testing::Test {
    Lodestar::TestFolder folder;
    std::int64_t now = DateTime::Now().Unix();
    std::unique_ptr<TestRoad> game;
    IMatch3Controller* lives = nullptr;

    void Start() {
        Lodestar::Kill(game);
        game = std::make_unique<TestRoad>(
            folder.path, [this](Lodestar::Core& core) { core.onStart.Add(&core, [this, &core] { TellTime(core); }); });
        lives = &game->Get<IMatch3Controller>();
        game->Pass(0.1);
    }
    void TellTime(Lodestar::Core& core) {
        core.DiContainer().Resolve<Lodestar::TimeClientRpc>().onGetServerTime({std::int32_t(now)});
    }
    void PassTime(std::int64_t seconds) {
        now += seconds;
        TellTime(game->core);
        game->Pass(0.1);
    }
    double NextLife() { return lives->TimerData() ? TotalSeconds(lives->TimerData()->RemainingTimeSpan()) : 0; }
    void SetUp() override { Start(); }
};

TEST_F(LivesTest, EachMissingOneComesBackAfterItsTimeAlsoWhileTheGameIsClosed) {
    for (int left : {4, 3, 2}) {
        EXPECT_TRUE(lives->TryLoseLife());
        game->Get<IMatch3Events>().NotifyLevelStarted();
        EXPECT_EQ(lives->Lives(), left);
    }
    EXPECT_NEAR(NextLife(), 1800, 2);
    PassTime(1801);
    EXPECT_EQ(lives->Lives(), 3);
    EXPECT_NEAR(NextLife(), 1799, 3);
    now += 1800;
    Start();
    EXPECT_EQ(lives->Lives(), 4);
    now += 100 * 86400;
    Start();
    EXPECT_EQ(lives->Lives(), 5);
    EXPECT_EQ(NextLife(), 0);
    Start();
    EXPECT_EQ(lives->Lives(), 5);
}

TEST_F(LivesTest, AClockThatIsSetBackMakesNoneLonger) {
    lives->TryLoseLife();
    PassTime(-3 * 86400);
    EXPECT_NEAR(NextLife(), 1800, 2);
    PassTime(1801);
    EXPECT_EQ(lives->Lives(), 5);
}

TEST_F(LivesTest, AGameThatEndsBeforeTheFirstMoveCostsNone) {
    lives->SetLives(2);
    lives->TryLoseLife();
    Start();
    EXPECT_EQ(lives->Lives(), 2);
    Start();
    EXPECT_EQ(lives->Lives(), 2);
}

TEST_F(LivesTest, OnlyALifeThatWasTakenIsGivenBack) {
    lives->RestoreLife();
    EXPECT_EQ(lives->Lives(), 5);
    lives->SetLives(3);
    EXPECT_TRUE(lives->ApplyInfiniteLives(30min, false));
    EXPECT_EQ(lives->Lives(), 5);
    EXPECT_TRUE(lives->ApplyInfiniteLives(2h, false));
    Start();
    ASSERT_TRUE(lives->HasInfiniteLives());
    EXPECT_NEAR(TotalSeconds(lives->InfiniteLivesTimer()->RemainingTimeSpan()), 9000, 2);
    EXPECT_TRUE(lives->TryLoseLife());
    EXPECT_EQ(lives->Lives(), 5);
    PassTime(9001);  // they end during the level
    EXPECT_FALSE(lives->HasInfiniteLives());
    lives->SetLives(3);
    lives->RestoreLife();
    EXPECT_EQ(lives->Lives(), 3);
    auto& rewards = game->Get<IRewardProvider>();
    rewards.EnrollReward({ItemType::Heart, 1}, "", true);
    EXPECT_EQ(lives->Lives(), 4);
    rewards.EnrollReward({ItemType::InfinityHeart, 900}, "", true);
    EXPECT_TRUE(lives->HasInfiniteLives());
}

TEST_F(LivesTest, EndlessOnesComeAgainWithNewLevelsForWhoHadNone) {
    game->Get<Match3GameDesign>().settings.maxProceedLevel = 1;
    for (int i = 0; i < 2; ++i)
        game->Get<IRewardProvider>().EnrollReward({ItemType::InfinityHeart, 900}, "", true);
    EXPECT_TRUE(lives->HasInfiniteLives()) << "who has bought them sees them";
    lives->ApplyInfiniteLives(1s, true);  // they run down with nothing to play
    for (int i = 0; i < 2; ++i) {
        Start();  // there are new levels
        ASSERT_TRUE(lives->HasInfiniteLives());
        EXPECT_NEAR(TotalSeconds(lives->InfiniteLivesTimer()->RemainingTimeSpan()), 1800, 3) << "once";
    }
}

TEST_F(LivesTest, ALotAddsOnceAndARefillCostsOnlyWhatIsMissing) {
    auto& wallet = game->Get<Wallet>();
    wallet.AddCoins(500, "", {}, true);
    int diamonds = wallet.Diamonds();
    int refilled = 0;
    lives->DialogBuyLife({&game->world.scenes, [&] { ++refilled; }});
    EXPECT_EQ(wallet.Diamonds(), diamonds);  // nothing was missing
    while (lives->Lives())
        lives->TryLoseLife();
    EXPECT_FALSE(lives->TryLoseLife());
    lives->DialogBuyLife({&game->world.scenes, [&] { ++refilled; }});
    EXPECT_EQ(wallet.Diamonds(), diamonds - 100);
    EXPECT_EQ(refilled, 2);
    EXPECT_EQ(lives->Lives(), 5);
    lives->AddAdditionalLife(1, "lot");
    lives->TryLoseLife();
    lives->AddAdditionalLife(1, "lot");
    EXPECT_EQ(lives->Lives(), 4);
}

TEST_F(LivesTest, AClockThatWasAheadLeavesNoLongerWaitThanOnePeriod) {
    while (lives->Lives())
        lives->TryLoseLife();
    game->Get<IMatch3Events>().NotifyLevelStarted();
    PassTime(4 * 1800 + 60);
    EXPECT_EQ(lives->Lives(), 4);
    PassTime(-4 * 1800);
    EXPECT_NEAR(NextLife(), 1800, 2);
    PassTime(-86400);
    Start();
    EXPECT_NEAR(NextLife(), 1800, 2);
}

}
}
