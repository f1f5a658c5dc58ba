#include "framework/core/Extensions.h"

namespace Bramblewick {

int EnumerableExtension::Median(std::vector<int> values) {
    if (values.empty())
        return std::numeric_limits<int>::min();
    std::sort(values.begin(), values.end());
    auto middle = values.size() / 2;
    return values.size() % 2 ? values[middle] : int((std::int64_t(values[middle - 1]) + values[middle]) / 2);
}

double EnumerableExtension::Dispersion(const std::vector<int>& values) {
    if (values.empty())
        return 0;
    double mean = 0, squares = 0;
    for (int value : values)
        mean += value;
    mean /= double(values.size());
    for (int value : values)
        squares += (value - mean) * (value - mean);
    return std::sqrt(squares / double(values.size()));
}

std::string TimeSpanExtension::ToPrintableText(TimeSpan span, bool tickSeconds) {
    auto all = std::chrono::duration_cast<std::chrono::seconds>(span).count();
    int seconds = int(all % 60), minutes = int(all / 60 % 60), hours = int(all / 3600 % 24);
    int first = hours ? hours : minutes, second = hours ? minutes : seconds;
    return std::to_string(first) + (tickSeconds && seconds % 2 == 0 ? ' ' : ':') + (second < 10 ? "0" : "") +
        std::to_string(second);
}

void ActionExtension::SafeInvoke(const std::function<void()>& action) {
    try {
        if (action)
            action();
    } catch (const std::exception& error) {
        Log::Warning(error.what());
    }
}

}
