#pragma once
#include "services/sdk/LocalSdk.h"

namespace PublisherSdk {

// Shows the publisher's pages in the system's own browser, and answers what the game asks about itself.
class LocalPages : public Object {
public:
    void OnInjected() override;

private:
    void OpenPage(const char* name) const;               // assets/pages/NAME.html
    void OpenAddress(const std::string& address) const;  // http and https only

    Dependency<LocalSdk> sdk{this};
    std::int64_t user = 0;
};

}
