#include "services/sdk/ReportQueue.h"
#include "engine/base/Files.h"
#include "engine/base/Json.h"
#include <charconv>
#include <fstream>

namespace Bramblewick {

// The file: a report on each line, and "#25" where a batch of the first 25 was made.
ReportQueue::ReportQueue(std::string file) : path(std::move(file)) {
    if (path.empty())
        return;
    std::istringstream lines(Engine::ReadFile(path).value_or(""));
    for (std::string line; std::getline(lines, line) && !lines.eof();) {  // what lacks its line end was cut off
        if (line.starts_with('#'))
            std::from_chars(line.data() + 1, line.data() + line.size(), batch);
        else if (line.starts_with('{') && Engine::IsJson(line))
            reports.push_back(line);
    }
    batch = std::min({batch, batchSize, reports.size()});
    Rewrite();
}

void ReportQueue::Add(const std::string& report) {
    reports.push_back(report);
    if (reports.size() <= maxReports)
        return Append(report);
    reports.erase(reports.begin() + long(batch),
        reports.begin() + long(batch + batchSize));  // the one on its way stays
    Rewrite();
}

std::vector<std::string> ReportQueue::Batch() {
    if (!batch && !reports.empty()) {
        batch = std::min(reports.size(), batchSize);
        Append("#" + std::to_string(batch));
    }
    return {reports.begin(), reports.begin() + long(batch)};
}

void ReportQueue::Arrived() {
    reports.erase(reports.begin(), reports.begin() + long(batch));
    batch = 0;
    Rewrite();
}

void ReportQueue::Append(const std::string& line) {
    if (path.empty())
        return;
    if (isTorn)
        return Rewrite();
    std::ofstream file(path, std::ios::app);
    file << line << '\n' << std::flush;
    isTorn = !file;
}

void ReportQueue::Rewrite() {
    if (path.empty())
        return;
    std::string text;
    for (auto& report : reports)
        text += report + "\n";
    if (batch)
        text += "#" + std::to_string(batch) + "\n";
    isTorn = !Engine::WriteFile(path, text);
}

}
