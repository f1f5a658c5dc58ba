#include "match3/mechanics/Match3Loader.h"
#include "framework/core/Check.h"

namespace Bramblewick::Match3 {

const Match3LoaderSettings::Data& Match3LoaderSettings::Find(std::string_view key) const {
    for (std::size_t i = 0; i < entries.size(); ++i)
        if (key.empty() ? int(i) == defaultBundleIndex : entries[i].key == key)
            return entries[i];
    throw CheckingException("The settings of the level loader have no entry \"" + std::string(key) + "\"");
}

std::string Match3LoaderSettings::GetLevelName(int levelNumber, std::string_view key, std::string& bundleName) const {
    auto& entry = Find(key);
    bundleName = entry.assetBundle;
    return entry.directoryPath + "/" + entry.levelPrefix + std::to_string(levelNumber);
}

}
