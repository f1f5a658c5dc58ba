#include "ui/PicturesAhead.h"
#include "engine/assets/Assets.h"
#include "engine/scene/SceneManager.h"
#include "engine/ui/Widgets.h"
#include "ui/DynamicAssetLoader.h"

namespace Bramblewick {

using namespace Engine;

std::set<std::string> PicturesBelow(const SceneObject& object) {
    std::set<std::string> names;
    for (auto* image : object.GetComponentsInChildren<Image>(true)) {
        auto& name = image->sprite.Name();
        auto slash = name.find('/');
        if (slash != name.npos)
            names.insert(name.starts_with("pictures/") ? name : name.substr(0, slash));
    }
    for (auto* content : object.GetComponentsInChildren<PicturesOfContent>(true))
        names.insert(content->atlases.begin(), content->atlases.end());
    return names;
}

void PicturesAhead::OnStart() {
    auto* assets = world().FindService<Assets>();
    if (!assets || !assets->decodeWhenFound)
        return;  // nothing is drawn
    if (auto found = atlases.find(world().scenes.ActiveScene()); found != atlases.end())
        assets->Preload(found->second);
    scenes->OnSceneLoadStarted.Add(this, [this, assets](const std::string& name) {
        if (auto found = first.find(name); found != first.end())
            assets->Preload(found->second);
    });
    StartRoutine(ReadTemplates());
}

Routine PicturesAhead::ReadTemplates() {
    for (auto& id : windows->AssetIds()) {
        windows->GetAsset(id);
        co_await NextFrame{};
    }
}

}
