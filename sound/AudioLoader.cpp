#include "sound/AudioLoader.h"
#include "content/AssetLookup.h"
#include "framework/core/Check.h"

namespace Bramblewick::Audio {

using namespace Engine;

const std::string* AudioSettings::PathOf(std::string_view key) const {
    for (auto& entry : paths)
        if (entry.key == key)
            return &entry.path;
    return nullptr;
}

void ClipList::Add(std::string key, AudioClipPtr clip) {
    if (!places.try_emplace(key, all.size()).second)
        return;
    all.push_back({std::move(key), std::move(clip)});
}

AudioClipPtr ClipList::Find(std::string_view key) const {
    auto found = places.find(key);
    return found == places.end() ? nullptr : all[found->second].clip;
}

void ClipList::CutTo(std::size_t count) {
    while (all.size() > count) {
        places.erase(all.back().key);
        all.pop_back();
    }
}

void AudioLoader::OnInjected() {
    LoadAssets(settings->mainKey);
    mainMusicCount = loadedMusic.All().size();
    mainSoundsCount = loadedSounds.All().size();
}

Routine AudioLoader::ReadAhead(std::string sceneName) {
    constexpr int filesAFrame = 6;
    auto container = ReadContainer(sceneName);
    auto* audio = world().FindService<Engine::Audio>();
    if (!container || !audio)
        co_return;
    int files = 0;
    for (auto* pairs : {&container->sounds, &container->music})
        for (auto& pair : *pairs) {
            audio->FindClip(pair.clip);
            if (++files % filesAFrame == 0)
                co_await NextFrame{};
        }
}

void AudioLoader::OnSceneLoaded(const std::string& sceneName) {
    if (sceneName != lastLoadedScene)
        LoadAssets(sceneName);
}

void AudioLoader::ClearAdditionalAudio() {
    loadedMusic.CutTo(mainMusicCount);
    loadedSounds.CutTo(mainSoundsCount);
}

std::unique_ptr<AudioContainer> AudioLoader::ReadContainer(const std::string& key) const {
    auto* path = settings->PathOf(key);
    if (!path || path->empty())
        return nullptr;
    return AssetLookup::Of(world()).ResourceLoad<AudioContainer>(*path, "farm/base_db");
}

void AudioLoader::LoadAssets(const std::string& key) {
    auto container = ReadContainer(key);
    if (!container)
        return;
    ClearAdditionalAudio();
    lastLoadedScene = key;
    auto* audio = world().FindService<Engine::Audio>();
    auto add = [&](ClipList& to, std::vector<KeyAudioPair>& pairs) {
        for (auto& pair : pairs)
            if (auto clip = audio ? audio->FindClip(pair.clip) : nullptr)
                to.Add(std::move(pair.key), std::move(clip));
    };
    add(loadedSounds, container->sounds);  // first: they are short, and needed at once
    add(loadedMusic, container->music);
}

std::vector<int> AudioLoader::GetSoundsWithPrefix(std::string_view prefix) const {
    Check::False(prefix.empty(), "GetSoundsWithPrefix: Trying to get sounds with null/empty prefix");
    std::vector<int> found;
    for (auto& entry : loadedSounds.All())
        if (entry.key.starts_with(prefix))
            found.push_back(int(&entry - loadedSounds.All().data()));
    return found;
}

int AudioLoader::GetRandomSound(std::string_view prefix) const {
    auto all = GetSoundsWithPrefix(prefix);
    if (all.empty())
        return -1;
    return random.Pick(all);
}

AudioClipPtr AudioLoader::GetPrefixSoundClampedBy(std::string_view prefix, int index) const {
    Check::False(prefix.empty(), "GetSoundWithPrefixAndIndex: Trying to get sounds with null/empty prefix");
    Check::False(index < 0, "GetSoundWithPrefixAndIndex: Trying to get sound with negative index");
    auto all = GetSoundsWithPrefix(prefix);
    return std::size_t(index) < all.size() ? GetSound(all[std::size_t(index)]) : nullptr;
}

std::vector<std::string> AudioLoader::GetPrefixClipKeys(std::string_view prefix) const {
    Check::False(prefix.empty(), "GetClipKeysWithPrefix: Trying to get sounds with null/empty prefix");
    std::vector<std::string> keys;
    for (int at : GetSoundsWithPrefix(prefix))
        keys.push_back(loadedSounds.All()[std::size_t(at)].key);
    return keys;
}

}
