#pragma once
#include "services/sdk/LocalSdk.h"

namespace PublisherSdk {

// What the publisher's library knows of the device, and his settings from afar: here there are none, so that each has
// its default.
class LocalDevice : public Object {
public:
    void OnInjected() override;

private:
    template <class T> void OfferSetting(const char* method);
    Dependency<LocalSdk> sdk{this};
};

}
