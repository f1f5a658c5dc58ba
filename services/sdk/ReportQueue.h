#pragma once
#include <deque>
#include <string>
#include <vector>

namespace Bramblewick {

// Reports on their way to a server, kept in a file: none is lost when the game is killed. They leave in
// batches. A batch stays the same until it has arrived, over restarts too, so that the server can tell when
// it gets one a second time.
class ReportQueue {
public:
    static constexpr std::size_t batchSize = 100;
    static constexpr std::size_t maxReports = 5000;  // who never finds a server loses the oldest

    // No path: kept in memory only. Each report is one line of JSON.
    explicit ReportQueue(std::string path = {});

    void Add(const std::string& report);
    std::vector<std::string> Batch();  // the next one to send; empty when there is none
    void Arrived();                    // that batch has
    const std::deque<std::string>& Waiting() const { return reports; }

private:
    void Append(const std::string& line);
    void Rewrite();

    std::string path;
    std::deque<std::string> reports;
    std::size_t batch = 0;  // how many of the first have been sent together; 0: none
    bool isTorn = false;    // the disk was full: the file lacks something, perhaps the end of a line
};

}
