#pragma once
#include "framework/core/Core.h"
#include "services/sdk/LocalSdk.h"
#include "services/sdk/ReportQueue.h"

namespace Lodestar {
class INet;
}

namespace PublisherSdk {

// Takes the events and placements that the publisher would get, and brings them to the local game server. The
// console shows each as it comes, and the command Reports those on their way.
class LocalReports : public Object {
public:
    void OnInjected() override;

private:
    template <class T> void Add(const std::string& summary, const T& report);
    void Send();

    Dependency<LocalSdk> sdk{this};
    Dependency<Lodestar::Core> core{this};
    Dependency<Lodestar::INet> net{this};
    Bramblewick::ReportQueue queue;
    std::shared_ptr<void> request;  // under way
};

}
