#include "framework/core/PlatformRemoteService.h"
#include "framework/core/Log.h"
#include <filesystem>

namespace Bramblewick::PlatformRemoteService {

int GetFreeDiskSpace(const std::string& folder) {
    constexpr std::uintmax_t enough = 1024;
    std::error_code none;
    auto space = std::filesystem::space(folder, none);
    return int(none ? enough : std::min(enough, space.available / 1048576));
}

bool SaveSharedImageToGallery(const std::string&) {
    Lodestar::Log::Warning("Saving image to gallery supported for IOS only devices!");
    return false;
}

}
