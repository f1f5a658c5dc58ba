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
    return names;
}

void PicturesAhead::OnStart() {
    auto* assets = world().FindService<Assets>();
    if (assets && assets->decodeWhenFound)
        StartRoutine(Load());  // else nothing is drawn
}

Routine PicturesAhead::Load() {
    auto& assets = *world().FindService<Assets>();
    std::set<std::string> names(atlases.begin(), atlases.end());
    for (auto& id : windows->AssetIds()) {
        if (auto* window = windows->GetAsset(id))
            names.merge(PicturesBelow(*window->object));
        co_await NextFrame{};
    }
    std::erase_if(names, [](auto& name) { return name.starts_with("pictures/"); });  // too large to keep
    assets.Preload({names.begin(), names.end()});
    while (assets.Loading())
        co_await NextFrame{};
    // Bringing them over stops the picture for a moment: only where a loading screen stands before it.
    if (world().scenes.ActiveScene() == "StartScene")
        co_return;
    for (auto& atlas : names) {
        DrawSpeck(atlas);
        co_await NextFrame{};
    }
}

// What has been drawn once is in video memory.
void PicturesAhead::DrawSpeck(const std::string& atlas) {
    auto sprites = world().FindService<Assets>()->SpritesOf(atlas);
    if (sprites.empty())
        return;
    auto* speck = world().scenes.Create("Speck", &object());
    speck->AddRect().sizeDelta = {0.01f, 0.01f};
    auto* image = speck->AddComponent<Image>();
    image->sprite = atlas + "/" + sprites.front();
    image->raycastTarget = false;
}

}
