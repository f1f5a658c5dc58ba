#include "farm/world/AnimalSoundSettings.h"
#include "content/AssetLookup.h"
#include "framework/core/Log.h"

namespace Bramblewick::Farm::Settings {

std::string FarmAnimalSoundConfig::GetAnimationAudioClipKey(
    Animals::AnimalAnimatorState state, Info::AnimalType type) const {
    for (auto wanted : {type, Info::AnimalType::None})
        for (auto& entry : entries)
            if (entry.state == state && entry.onlyType == wanted)
                return entry.soundKey;
    return {};
}

const FarmAnimalSoundConfig* FarmAnimalSoundSettings::GetConfig(Info::AnimalArchetype kind) const {
    if (auto known = loaded.find(kind); known != loaded.end())
        return known->second.get();
    auto entry = std::ranges::find(entries, kind, &Entry::type);
    if (entry == entries.end()) {
        Log::Warning("FarmAnimalSoundSettings has no item with type {0}", kind);
        return nullptr;
    }
    auto config = AssetLookup::Of(world()).ResourceLoad<FarmAnimalSoundConfig>(entry->resourcePath, entry->assetBundle);
    if (!config) {
        Log::Warning("Sounds of {0} were not found: {1}", kind, entry->resourcePath);
        return nullptr;
    }
    return (loaded[kind] = std::move(config)).get();
}

}
