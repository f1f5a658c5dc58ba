#pragma once
#include "engine/audio/Audio.h"
#include "engine/base/Random.h"
#include "framework/core/BaseSettingsAsset.h"
#include <string>
#include <vector>

namespace Bramblewick::Audio {

struct KeyAudioPair {
    std::string key;
    std::string clip;  // "sounds/click_small"
    REFLECT(key, clip)
};

// The clips of one scene, or of all.
class AudioContainer : public BaseSettingsAsset {
public:
    std::vector<KeyAudioPair> music, sounds;
    REFLECT(music, sounds)
};

// Which container belongs to which scene; mainKey names the one that is always there.
class AudioSettings : public BaseSettingsAsset {
public:
    struct ContainerPath {
        std::string key, path;
        REFLECT(key, path)
    };
    std::string mainKey;
    std::vector<ContainerPath> paths;
    REFLECT(mainKey, paths)
    const std::string* PathOf(std::string_view key) const;
};

// Clips by key, in the order of their containers.
class ClipList {
public:
    struct Entry {
        std::string key;
        Engine::AudioClipPtr clip;
    };
    void Add(std::string key, Engine::AudioClipPtr clip);  // the first of a key holds
    Engine::AudioClipPtr Find(std::string_view key) const;
    void CutTo(std::size_t count);
    const std::vector<Entry>& All() const { return all; }

private:
    std::vector<Entry> all;
    std::map<std::string, std::size_t, std::less<>> places;
};

// Knows the clips that can be played now: those of the main container and of the last scene that has one.
class AudioLoader : public Engine::Object {
public:
    void OnInjected() override;
    // In small steps, behind the loading screen: the first frame of a scene needn't open a hundred files.
    Engine::Routine ReadAhead(std::string sceneName);
    void OnSceneLoaded(const std::string& sceneName);
    void ClearAdditionalAudio();

    Engine::AudioClipPtr GetMusic(std::string_view key) const { return loadedMusic.Find(key); }
    Engine::AudioClipPtr GetSound(std::string_view key) const { return loadedSounds.Find(key); }
    Engine::AudioClipPtr GetSound(int index) const { return loadedSounds.All().at(std::size_t(index)).clip; }
    int GetRandomSound(std::string_view prefix) const;  // its position; -1: none begins so
    std::vector<int> GetSoundsWithPrefix(std::string_view prefix) const;
    Engine::AudioClipPtr GetPrefixSoundClampedBy(std::string_view prefix, int index) const;
    std::vector<std::string> GetPrefixClipKeys(std::string_view prefix) const;

private:
    std::unique_ptr<AudioContainer> ReadContainer(const std::string& key) const;  // null: there is none
    void LoadAssets(const std::string& key);
    Engine::Dependency<AudioSettings> settings{this};
    ClipList loadedMusic, loadedSounds;
    std::size_t mainMusicCount = 0, mainSoundsCount = 0;
    std::string lastLoadedScene;
    mutable Engine::Random random{7};  // its own: sounds never change a game
};

}
