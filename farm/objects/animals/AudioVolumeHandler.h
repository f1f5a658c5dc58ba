#pragma once
#include "framework/core/BaseBehaviour.h"
#include "framework/core/Reference.h"

namespace Bramblewick {
class UiManager;
namespace Audio {
class AudioManager;
}

namespace Farm {
namespace Camera {
class CameraController;
}

// Makes the sounds of the object above this one softer with the camera's distance; they are silent while it isn't seen,
// and behind windows.
class AudioVolumeHandler : public BaseBehaviour {
public:
    static constexpr float MaxDistance = 70, MinDistance = 25;  // from here on silent; so near full
    Engine::Link<Engine::SceneObject> target{this};             // where they come from
    void AddClipKey(const std::string& key);
    void AddClipKeys(const std::vector<std::string>& keys);
    void AddClipKeyPrefix(const std::string& prefix) { AddClipKeyPrefixes({prefix}); }
    void AddClipKeyPrefixes(const std::vector<std::string>& prefixes);

    COMPONENT(AudioVolumeHandler, BaseBehaviour)
    REFLECT(target, clipKeys, clipKeyPrefixes)
protected:
    void OnStart() override { ResolvePrefixes(); }
    void OnLateUpdate() override;

private:
    void ResolvePrefixes();
    float Volume() const;
    float DistanceVolume() const;

    std::vector<std::string> clipKeys, clipKeyPrefixes;  // which sounds
    Reference<Camera::CameraController> cameraController{this};
    Dependency<Audio::AudioManager> audioManager{this};
    Dependency<UiManager> uiManager{this};
};

}
}
