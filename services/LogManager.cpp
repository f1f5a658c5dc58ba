#include "services/LogManager.h"
#include "framework/core/Log.h"

namespace PublisherSdkExample {

LogManager& LogManager::GetInstance() {
    static LogManager instance;
    return instance;
}

void LogManager::DebugLogToConsole(std::string_view text, LoggingPriority priority) const {
    auto least = priority == LoggingPriority::Critical ? LogLevel::Minimal
        : priority == LoggingPriority::Default         ? LogLevel::Default
                                                       : LogLevel::Verbose;
    if (!text.empty() && CurrentLogLevel >= least)
        Lodestar::Log::Info(text);
}

}
