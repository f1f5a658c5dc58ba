#pragma once
#include "engine/base/Reflect.h"
#include "framework/core/Names.h"
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace Engine {
class SceneObject;
}

namespace Bramblewick::Audio {

// The one service through which the game makes sound. Sounds and music are named by keys; which clips they stand for
// depends on the scene (assets/resources/Audio).
//     audio->PlaySound("click_small");
class AudioManager {
public:
    enum class MusicPlayback { None, Once, Loop };

    // A copy is tracked under the object that asked for it, if any. single: copies of the same clip stop first.
    virtual void PlaySound(std::string_view clipKey, bool single = false, Engine::SceneObject* go = nullptr) = 0;
    virtual void PlayRandomSound(std::string_view prefix, bool single = false, Engine::SceneObject* go = nullptr) = 0;
    // The index-th sound (from 0) whose key begins so; nothing past the last one.
    virtual void PlayPrefixSoundClampedBy(
        std::string_view prefix, int index, bool single = false, Engine::SceneObject* go = nullptr) = 0;
    virtual void PlaySoundDelayed(std::string_view clipKey, float delay) = 0;
    virtual void PlayRandomSoundDelayed(std::string_view prefix, float delay) = 0;
    virtual void StopSound(
        std::string_view clipKey, Engine::SceneObject* go = nullptr) = 0;  // without an object: all copies
    virtual void ChangeSoundVolume(std::string_view clipKey, float volume, Engine::SceneObject* go = nullptr) = 0;
    virtual std::optional<float> GetMinSoundTime(
        std::string_view clipKey) const = 0;  // seconds played of the youngest copy
    virtual std::vector<std::string> GetPrefixClipKeys(std::string_view prefix) const = 0;

    virtual void PlayLoopedSound(std::string_view clipKey) = 0;  // one at a time
    virtual void StopLoopedSound(std::string_view clipKey) = 0;

    virtual void PlayMusic(std::string_view clipKey) = 0;  // again and again
    virtual void PlayMusicOnce(std::string_view clipKey) = 0;
    virtual void PlayMusicList(
        const std::vector<std::string>& clipKeys, MusicPlayback type) = 0;  // after what plays now

    // The player's switches, saved at once.
    virtual bool MusicEnabled() const = 0;
    virtual void SetMusicEnabled(bool value) = 0;
    virtual bool SoundsEnabled() const = 0;
    virtual void SetSoundsEnabled(bool value) = 0;

protected:
    ~AudioManager() = default;
};
ENUM(AudioManager::MusicPlayback, None, Once, Loop)

}

namespace Bramblewick {
using Audio::AudioManager;
}
