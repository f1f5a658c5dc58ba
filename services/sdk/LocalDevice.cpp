#include "services/sdk/LocalDevice.h"
#include "engine/scene/World.h"
#include <filesystem>

namespace PublisherSdk {

template <class T> void LocalDevice::OfferSetting(const char* method) {
    sdk->Offer(
        "publisherSettingsEngineWrapper", method, [](const std::string&, const T& byDefault) { return byDefault; });
}

void LocalDevice::OnInjected() {
    OfferSetting<bool>("getBoolean");
    OfferSetting<std::int32_t>("getInteger");
    OfferSetting<std::int64_t>("getLong");
    OfferSetting<double>("getDouble");
    OfferSetting<std::string>("getString");
    sdk->Offer("publisherDiskUtilsEngineWrapper", "availableDiskSpace", [this] {
        std::error_code error;
        auto space = std::filesystem::space(world().dataFolder.empty() ? "." : world().dataFolder, error);
        return error ? std::int64_t(0) : std::int64_t(space.available);
    });
}

}
