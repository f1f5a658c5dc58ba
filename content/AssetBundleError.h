#pragma once
#include "engine/base/Reflect.h"

namespace Bramblewick::AssetBundles {

enum class AssetBundleError : std::int32_t {
    NoError,
    NoInternet,  // every attempt to reach the content server failed
    InsufficientSpace,
    PackedAssetsBroken,  // of what came with the program
    Interrupted,
};
ENUM(AssetBundleError, NoError, NoInternet, InsufficientSpace, PackedAssetsBroken, Interrupted)

}
