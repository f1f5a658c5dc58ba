#pragma once
#include <filesystem>
#include <string>
#include <vector>

namespace Bramblewick::AssetBundles {

// Packs each folder below `bundles` that has a bundle.json into one file of `output`, and writes manifest.json. Bundles
// whose sources haven't changed stay as they are; the names of the others are returned. Throws std::exception.
std::vector<std::string> PackBundles(
    const std::filesystem::path& bundles, const std::string& version, const std::filesystem::path& output);

}
