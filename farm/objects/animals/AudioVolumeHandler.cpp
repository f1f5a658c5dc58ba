#include "farm/objects/animals/AudioVolumeHandler.h"
#include "farm/world/terrain/CameraController.h"
#include "framework/core/Log.h"
#include "framework/core/RenderingExtensions.h"
#include "sound/AudioManager.h"
#include "ui/elements/CameraUtils.h"
#include "ui/UiManager.h"

namespace Bramblewick::Farm {

void AudioVolumeHandler::AddClipKey(const std::string& key) {
    if (std::ranges::find(clipKeys, key) == clipKeys.end())
        clipKeys.push_back(key);
}

void AudioVolumeHandler::AddClipKeys(const std::vector<std::string>& keys) {
    for (auto& key : keys)
        AddClipKey(key);
}

void AudioVolumeHandler::AddClipKeyPrefixes(const std::vector<std::string>& prefixes) {
    clipKeyPrefixes.insert(clipKeyPrefixes.end(), prefixes.begin(), prefixes.end());
    ResolvePrefixes();
}

void AudioVolumeHandler::ResolvePrefixes() {
    for (auto& prefix : clipKeyPrefixes) {
        const auto keys = audioManager->GetPrefixClipKeys(prefix);
        if (keys.empty())
            Log::Warning("Sounds with prefix {0} was not found, ignoring.", prefix);
        AddClipKeys(keys);
    }
}

void AudioVolumeHandler::OnLateUpdate() {
    if (clipKeys.empty() || !target || !object().parent())
        return;
    const float volume = Volume();
    for (auto& key : clipKeys)
        audioManager->ChangeSoundVolume(key, volume, object().parent());
}

float AudioVolumeHandler::Volume() const {
    const auto at = CameraUtils::ScreenPoint(*target), size = CameraUtils::GetGameSize(world());
    const bool isOnScreen = at.x >= 0 && at.y >= 0 && at.x < size.x && at.y < size.y;
    return isOnScreen && Extensions::IsVisibleByCamera(*target) && !uiManager->HasActiveDialogs() ? DistanceVolume()
                                                                                                  : 0;
}

float AudioVolumeHandler::DistanceVolume() const {
    if (!cameraController)
        return 0;
    const float distance = glm::distance(target->WorldPosition(), cameraController->object().WorldPosition());
    return std::clamp((MaxDistance - distance) / (MaxDistance - MinDistance), 0.0f, 1.0f);
}

}
