#include "economy/ResourceInventoryController.h"
#include "economy/SagaModificator.h"
#include "framework/persistence/SaveWriter.h"
#include "framework/persistence/TestSaves.h"
#include "match3/boosters/BoosterInventory.h"
#include "match3/flow/TestRoad.h"
#include <csignal>
#include <gtest/gtest.h>
#include <sys/mman.h>
#include <sys/wait.h>

namespace Bramblewick::Match3 {
namespace {

// All that a won level changes.
struct Fortune {
    int level, diamonds, stars, lives, boosters;
    bool lifeClock;
    bool operator==(const Fortune&) const = default;
    static Fortune Of(TestRoad& road) {
        auto& match3 = road.Get<IMatch3Controller>();
        return {road.Get<SagaInfo>().ProceedLevel(), road.Get<Wallet>().Diamonds(),
            road.Get<ResourceInventoryController>().Stars(), match3.Lives(),
            road.Get<BoosterInventory>().GetBoosterCount(BoosterType::SwapChips), bool(match3.TimerData())};
    }
};
void PrintTo(const Fortune& f, std::ostream* out) {
    *out << "level " << f.level << ", " << f.diamonds << " diamonds, " << f.stars << " stars, " << f.lives << " lives, "
         << f.boosters << " boosters" << (f.lifeClock ? ", a life on its way" : "");
}

// What the killed process has told before.
struct Told {
    Fortune won, paid;  // when the last goal was reached; when what was left over is paid, too
    int steps;          // of writing files, since the last swap
    bool hasWon, wonIsWritten, isPaid, paidIsWritten, home;
    bool wonBefore, paidBefore;  // at the end of the write before
};

struct Killed : testing::Test {
    Lodestar::TestFolder folder;
    Told* told =
        static_cast<Told*>(::mmap(nullptr, sizeof(Told), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0));
    ~Killed() override { ::munmap(told, sizeof(Told)); }

    // The other process: from the last swap home, unless it is killed before its step of that number.
    [[noreturn]] void PlayToTheEnd(TestRoad& road, int lastStep) {
        ::alarm(60);
        Engine::onFileStep = [this, lastStep](const char*) {
            if (told->steps++ == lastStep)
                ::raise(SIGKILL);
            return true;
        };
        try {
            road.Game().OnGoalsReached.Add(&road.Game(), [&] {
                told->won = Fortune::Of(road);
                told->hasWon = true;
            });
            road.Game().OnGameOver.Add(&road.Game(), [&](bool) {
                told->paid = Fortune::Of(road);
                told->isPaid = true;
            });
            road.Get<Lodestar::LocalStorage>().OnSave.Add(&road.Game(), [this] {
                // A write ends frames after it began: only the next one holds for certain what is so now.
                told->wonIsWritten = std::exchange(told->wonBefore, told->hasWon);
                told->paidIsWritten = std::exchange(told->paidBefore, told->isPaid);
            });
            road.PlayMove();
            road.Game().level.state.GameWin();
            road.Until("home", [&] {
                if (road.Window("Match3VictoryWindow"))
                    road.TapAt({540, 1800});
                return road.In("Farm");
            });
            road.Pass(1);
            told->home = true;
        } catch (const std::exception& error) {
            std::fprintf(stderr, "%s\n", error.what());
        }
        ::raise(SIGKILL);
        std::abort();
    }
};

TEST_F(Killed, BetweenTheLastSwapAndHomeNothingIsPaidTwiceAndNothingGone) {
    auto file = folder.File("storage.db");
    TestRoad road(folder.path);
    road.Get<SagaLevelEditorLoader>().GoToMatch3LevelWithoutSavingState(14);  // which brings boosters, too
    road.Home();
    road.Tap("/Hud/Panel/Locked/Match3Button/Face");
    road.TapIn("Match3StartLevelWindow", "Panel/MainButton/Face");
    road.WaitFor("Match");
    road.PlayMove();
    road.WaitForTurn();
    road.Pass(1);
    Lodestar::SaveWriter::Of(road.world).Wait();
    auto before = Fortune::Of(road);
    auto saved = *Engine::ReadFile(file);

    int lost = 0, kept = 0;
    for (int step = 0;; ++step) {
        Engine::WriteFile(file, saved);
        *told = {};
        auto child = ::fork();
        if (!child)
            PlayToTheEnd(road, step);
        int status = 0;
        ::waitpid(child, &status, 0);
        ASSERT_TRUE(WIFSIGNALED(status) && WTERMSIG(status) == SIGKILL);
        ASSERT_TRUE(told->home || told->steps == step + 1) << "it was stuck";

        TestRoad again(folder.path);
        again.Pass(0.5);
        auto found = Fortune::Of(again);
        bool isWon =
            (told->hasWon && !told->paidIsWritten && found == told->won) || (told->isPaid && found == told->paid);
        ASSERT_TRUE(isWon || (!told->wonIsWritten && found == before))
            << "killed at step " << step << ": " << testing::PrintToString(found) << "; before "
            << testing::PrintToString(before) << "; won " << testing::PrintToString(told->won) << "; paid "
            << testing::PrintToString(told->paid);
        ++(isWon ? kept : lost);
        if (told->home)
            break;
    }
    EXPECT_EQ(told->won.level, 15);
    EXPECT_EQ(told->won.stars, before.stars + 5);
    EXPECT_EQ(told->won.lives, 5);
    EXPECT_EQ(told->won.boosters, before.boosters + 2);
    EXPECT_EQ(told->won.diamonds, before.diamonds + 50);
    EXPECT_GT(told->paid.diamonds, told->won.diamonds);
    EXPECT_GT(lost, 0);
    EXPECT_GT(kept, 5);
}

}
}
