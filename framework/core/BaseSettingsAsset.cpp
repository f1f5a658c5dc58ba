#include "framework/core/BaseSettingsAsset.h"
#include "engine/scene/SceneManager.h"

namespace Bramblewick {

using namespace Engine;

const Template* BaseSettingsAsset::GetSceneObjectFromCollection(
    std::string_view id, const std::vector<SceneObjectData>& entries) const {
    for (auto& entry : entries)
        if (entry.id == id)
            return entry.sceneObject.empty() ? nullptr : world().scenes.FindTemplate(entry.sceneObject);
    return nullptr;
}

}
