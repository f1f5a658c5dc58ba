#include "services/sdk/ReportQueue.h"
#include "engine/base/Files.h"
#include "engine/base/Random.h"
#include "framework/persistence/TestSaves.h"
#include <gmock/gmock.h>

namespace Bramblewick {
namespace {

std::string Report(int number) { return "{\"n\":" + std::to_string(number) + "}"; }

// A server that notices a batch which comes a second time, as it comes in the same form.
struct Server {
    std::vector<std::string> reports;
    std::vector<std::string> last;
    void Take(const std::vector<std::string>& batch) {
        if (batch == last)
            return;
        last = batch;
        reports.insert(reports.end(), batch.begin(), batch.end());
    }
};

TEST(ReportQueue, LosesAndDoublesNothingWheneverTheGameIsKilled) {
    Lodestar::TestFolder folder;
    Engine::Random random(11);
    Server server;
    std::vector<std::string> written;
    auto queue = std::make_unique<ReportQueue>(folder.File("reports"));
    for (int i = 0; i < 3000; ++i) {
        switch (random.Range(0, 5)) {
        case 0: queue = std::make_unique<ReportQueue>(folder.File("reports")); break;  // killed, and started again
        case 1: server.Take(queue->Batch()); break;                                    // the answer gets lost
        case 2:
            if (auto batch = queue->Batch(); !batch.empty()) {
                server.Take(batch);
                queue->Arrived();
            }
            break;
        default: queue->Add(written.emplace_back(Report(i)));
        }
    }
    for (auto batch = queue->Batch(); !batch.empty(); batch = queue->Batch()) {
        server.Take(batch);
        queue->Arrived();
    }
    EXPECT_EQ(server.reports, written);
}

TEST(ReportQueue, GoesOnAfterALineThatWasCutOff) {
    Lodestar::TestFolder folder;
    Engine::WriteFile(folder.File("reports"), Report(1) + "\n" + "{\"n\"");
    ReportQueue(folder.File("reports")).Add(Report(2));
    EXPECT_THAT(ReportQueue(folder.File("reports")).Batch(), testing::ElementsAre(Report(1), Report(2)));
}

TEST(ReportQueue, CatchesUpOnceTheDiskHasRoomAgain) {
    Lodestar::TestFolder folder;
    std::string away = folder.File("away");  // a folder that isn't there yet
    ReportQueue queue(away + "/reports");
    queue.Add(Report(1));
    Engine::MakeFolder(away);
    queue.Add(Report(2));
    EXPECT_THAT(ReportQueue(away + "/reports").Batch(), testing::ElementsAre(Report(1), Report(2)));
}

TEST(ReportQueue, KeepsWhatIsOnItsWayWhenTheServerStaysAway) {
    ReportQueue queue;
    queue.Add(Report(0));
    queue.Batch();
    for (int i = 1; i < 12'000; ++i)
        queue.Add(Report(i));
    EXPECT_LE(queue.Waiting().size(), ReportQueue::maxReports);
    EXPECT_EQ(queue.Waiting().front(), Report(0));
    EXPECT_EQ(queue.Waiting().back(), Report(11'999));
}

}
}
