#pragma once
#include "engine/base/Reflect.h"
#include <optional>

// What the device and the build say of themselves, apart from the publisher's library.
namespace Bramblewick::PlatformRemoteService {

enum class ApplicationTarget : std::int32_t { dev, qa, qa2, stage, prod };
ENUM(ApplicationTarget, dev, qa, qa2, stage, prod)

enum class ConnectionType : std::int32_t { Type_2G, Type_3G, Type_4G };
ENUM(ConnectionType, Type_2G, Type_3G, Type_4G)

inline bool CanMakePayments() { return false; }  // only through the publisher's store
// Whose settings the game takes: "config_TARGET.json"; none: "config.json".
inline std::optional<ApplicationTarget> CurrentTargetId() { return std::nullopt; }
inline ConnectionType GetConnectionType() { return ConnectionType::Type_3G; }  // the device doesn't tell: a fair guess
inline bool HasFreeDiskSpace() { return true; }                                // for the game itself
int GetFreeDiskSpace(const std::string& folder);  // in whole megabytes; more than a gigabyte is no more interesting
inline void ShowLoadingWheel(bool) {}             // the loading scene has a bar of its own
bool SaveSharedImageToGallery(const std::string& png);  // false: there is no gallery

}
