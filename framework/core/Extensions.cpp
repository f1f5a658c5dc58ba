#include "framework/core/Extensions.h"
#include <charconv>

namespace Bramblewick {

int EnumerableExtension::Median(std::vector<int> values) {
    if (values.empty()) return std::numeric_limits<int>::min();
    std::sort(values.begin(), values.end());
    auto middle = values.size() / 2;
    return values.size() % 2 ? values[middle] : int((std::int64_t(values[middle - 1]) + values[middle]) / 2);
}

double EnumerableExtension::Dispersion(const std::vector<int>& values) {
    if (values.empty()) return 0;
    double mean = 0, squares = 0;
    for (int value : values) mean += value;
    mean /= double(values.size());
    for (int value : values) squares += (value - mean) * (value - mean);
    return std::sqrt(squares / double(values.size()));
}

std::string TimeSpanExtension::ToPrintableText(TimeSpan span, bool tickSeconds) {
    auto all = std::chrono::duration_cast<std::chrono::seconds>(span).count();
    int seconds = int(all % 60), minutes = int(all / 60 % 60), hours = int(all / 3600 % 24);
    int first = hours ? hours : minutes, second = hours ? minutes : seconds;
    return std::to_string(first) + (tickSeconds && seconds % 2 == 0 ? ' ' : ':') + (second < 10 ? "0" : "") + std::to_string(second);
}

void ActionExtension::SafeInvoke(const std::function<void()>& action) {
    try { if (action) action(); }
    catch (const std::exception& error) { Log::Warning(error.what()); }
}

static std::vector<int> Parts(std::string_view version) {
    std::vector<int> parts;
    while (true) {
        auto end = std::min(version.find('.'), version.size());
        int part = -1;
        auto result = std::from_chars(version.data(), version.data() + end, part);
        parts.push_back(result.ec == std::errc() && result.ptr == version.data() + end ? part : -1);
        if (end == version.size()) return parts;
        version.remove_prefix(end + 1);
    }
}

static int Compare(const std::vector<int>& first, const std::vector<int>& second, int maxLength) {
    int count = std::min(maxLength, int(std::max(first.size(), second.size())));
    for (int i = 0; i < count; ++i) {
        int a = ListExtension::GetElement(first, i), b = ListExtension::GetElement(second, i);
        if (a != b) return a < b ? -1 : 1;
    }
    return 0;
}

int CompareVersions(std::string_view version1, std::string_view version2, int maxLength) { return Compare(Parts(version1), Parts(version2), maxLength); }

int CompareVersions(std::string_view version1, std::string_view version2, bool& isDifferentLength, int maxLength) {
    auto first = Parts(version1), second = Parts(version2);
    isDifferentLength = first.size() != second.size();
    return isDifferentLength ? 0 : Compare(first, second, maxLength);
}

}
