#pragma once
#include "engine/scene/SceneObject.h"
#include "engine/scene/World.h"
#include <memory>

namespace Engine {

// A sound in memory. Its length is known at once; its samples come from a worker thread, those of music while it plays.
class AudioClip {
public:
    std::string name;  // "sounds/click_small"
    float length = 0;  // in seconds
    std::shared_ptr<struct Samples> samples;
};
using AudioClipPtr = std::shared_ptr<AudioClip>;

class Audio : public Service {
public:
    explicit Audio(bool openDevice);  // false, or no sound card: silence
    ~Audio();
    // "sounds/click_small" -> the .ogg file of the assets; null with one line in the journal when absent or broken.
    AudioClipPtr FindClip(const std::string& name);
    void SetSilent(bool silent);  // sources go on unheard: while the program is in the background
    // What has been played lately, for tests and meters: the highest sample since the last call.
    float TakePeak();
    // Mixes the next frames by hand (interleaved stereo); without a device this is how a test listens.
    void Mix(float* stereo, int frames);

private:
    friend class AudioSource;
    struct Mixer;
    std::unique_ptr<Mixer> mixer;
    std::map<std::string, AudioClipPtr> clips;
};

// Plays one clip. It stops by itself at the clip's end, when disabled it is silent but goes on.
class AudioSource : public Component {
public:
    AudioClipPtr clip;
    bool loop = false;
    void Play();  // from the beginning
    void Stop();
    bool IsPlaying() const;
    float Time() const;  // playback position in seconds
    float Volume() const { return volume; }
    void SetVolume(float value);
    COMPONENT(AudioSource, Component)
    REFLECT(loop, volume)
protected:
    void OnEnable() override { Tell(); }
    void OnDisable() override { Tell(); }
    void OnDestroy() override { Stop(); }

private:
    void Tell();
    float volume = 1;
    double startedAt = -1;
    std::shared_ptr<struct Voice> voice;
};

void AudioModule(World& world, bool openDevice);

}
