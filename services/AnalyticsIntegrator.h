#pragma once
#include "framework/core/Core.h"
#include "framework/core/Offered.h"
#include "framework/core/SagaInfo.h"
#include "services/Analytics.h"

namespace Lodestar {
class Version;
}

namespace Bramblewick {

struct GameReporter;
struct PlayerState;

// Puts together the record of each event and hands it to the publisher.
class AnalyticsIntegrator : public Object, public Analytics, public PlacementIntegrator, public AnalyticsSources {
public:
    void OnInjected() override;
    void LogEvent(const std::string& category, const std::string& type, const std::string& name,
        const std::string& action, std::int64_t value, const AnalyticsParameters& parameters) override;
    void LogPlacement(const std::string& placement) override;
    void AddSource(const Object* owner, std::function<void(AnalyticsInfo& info)> fill) override {
        sources.Add(owner, std::move(fill));
    }

private:
    void ReportContent();                     // what is downloaded, and the test group
    void FillOwn(AnalyticsInfo& info) const;  // what needs no other room

    Dependency<Core> core{this};
    Dependency<Lodestar::Version> version{this};
    Offered<GameReporter> gameReporter{this};
    Offered<PlayerState> playerState{this};
    Offered<SagaInfo> saga{this};
    Event<AnalyticsInfo&> sources;
    bool isInitialized = false;
};

}
