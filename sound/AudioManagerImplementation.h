#pragma once
#include "framework/core/SceneLoader.h"
#include "sound/AudioLoader.h"
#include "sound/AudioManager.h"

namespace Lodestar {
class LocalStorage;
}

namespace Bramblewick::Audio {

struct AudioState {
    bool musicEnabled = true, soundsEnabled = true;
    REFLECT(musicEnabled, soundsEnabled)
};

// Plays on an object of its own that outlives scenes: music on two sources in turns, one looped sound, and a source for
// each copy of a short sound, as long as its clip lasts.
class AudioManagerImplementation : public Engine::Object, public AudioManager, public SceneLoading::Sounds {
public:
    static constexpr const char* AUDIO_STORAGE_KEY = "audio";

    void PlaySound(std::string_view clipKey, bool single, Engine::SceneObject* go) override;
    void PlayRandomSound(std::string_view prefix, bool single, Engine::SceneObject* go) override;
    void PlayPrefixSoundClampedBy(std::string_view prefix, int index, bool single, Engine::SceneObject* go) override;
    void PlaySoundDelayed(std::string_view clipKey, float delay) override;
    void PlayRandomSoundDelayed(std::string_view prefix, float delay) override;
    void StopSound(std::string_view clipKey, Engine::SceneObject* go) override;
    void ChangeSoundVolume(std::string_view clipKey, float volume, Engine::SceneObject* go) override;
    std::optional<float> GetMinSoundTime(std::string_view clipKey) const override;
    std::vector<std::string> GetPrefixClipKeys(std::string_view prefix) const override {
        return audioLoader->GetPrefixClipKeys(prefix);
    }
    void PlayLoopedSound(std::string_view clipKey) override;
    void StopLoopedSound(std::string_view clipKey) override;
    void PlayMusic(std::string_view clipKey) override { Interrupt(clipKey, MusicPlayback::Loop); }
    void PlayMusicOnce(std::string_view clipKey) override { Interrupt(clipKey, MusicPlayback::Once); }
    void PlayMusicList(const std::vector<std::string>& clipKeys, MusicPlayback type) override;
    bool MusicEnabled() const override { return audioState.musicEnabled; }
    void SetMusicEnabled(bool value) override {
        audioState.musicEnabled = value;
        UpdateEnabledMode();
    }
    bool SoundsEnabled() const override { return audioState.soundsEnabled; }
    void SetSoundsEnabled(bool value) override {
        audioState.soundsEnabled = value;
        UpdateEnabledMode();
    }

    void PlaySceneSound(const std::string& clipKey) override { PlaySound(clipKey, false, nullptr); }

    void OnInjected() override;

private:
    // One playing copy, and the scene object that asked for it.
    struct AudioPair {
        Engine::Ptr<Engine::AudioSource> Source;
        Engine::Ptr<Engine::SceneObject> Object;
    };
    void OnStart();
    void OnStop();
    void UpdateEnabledMode();
    void Interrupt(std::string_view clipKey, MusicPlayback type);
    Engine::Routine PlayClips();
    Engine::AudioClipPtr GetNextClip() const;
    void PlayOneShotSound(const Engine::AudioClipPtr& clip, bool single, Engine::SceneObject* go);
    Engine::Routine EndWithClip(Engine::AudioClipPtr clip, AudioPair copy);
    void StopOneShotSound(const AudioPair& pair);
    void Wait(float delay, std::function<void()> action);

    Engine::Dependency<Core> core{this};
    Engine::Dependency<Lodestar::LocalStorage> storage{this};
    Engine::Dependency<AudioLoader> audioLoader{this};
    Offered<SceneLoading::SceneLoader> sceneLoader{this};
    AudioState audioState;
    Engine::Ptr<Engine::SceneObject> go;
    Engine::Ptr<Engine::AudioSource> musicSource, musicSource2, soundsSource;
    bool firstSourceSelected = true;  // the current music is on musicSource
    std::vector<Engine::AudioClipPtr> musicList;
    std::size_t currentMusicListIndex = 0;  // of the next clip
    std::size_t playingIndex = 0;
    bool startedSilently = false;  // the music was off when its turn came
    MusicPlayback musicPlaybackType = MusicPlayback::None;
    float crossFadeTime = 3;  // seconds that the next clip of a list starts before the end
    bool musicMustBeInterrupted = false, isDestroying = false;
    std::map<Engine::AudioClipPtr, std::vector<AudioPair>> soundsCollection;
};

}
