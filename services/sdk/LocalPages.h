#pragma once
#include "framework/core/Offered.h"
#include "services/sdk/LocalSdk.h"
#include <atomic>

namespace Bramblewick {
struct PlatformDialog;
}

namespace PublisherSdk {

// Shows the publisher's pages in the system's own browser, and answers what the game asks about itself.
class LocalPages : public Object {
public:
    void OnInjected() override;

private:
    void OpenPage(const char* name);               // assets/pages/NAME.html
    void OpenAddress(const std::string& address);  // http and https only
    void Open(const std::string& address);
    Engine::Routine TellOfFailure(std::string address, std::shared_ptr<std::atomic<bool>> failed);

    Dependency<LocalSdk> sdk{this};
    Lodestar::Offered<Bramblewick::PlatformDialog> dialog{this};
    std::int64_t user = 0;
};

}
