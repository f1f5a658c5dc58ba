#include "ui/PicturesAhead.h"
#include "engine/assets/Assets.h"
#include "engine/scene/SceneManager.h"
#include "engine/ui/Widgets.h"

namespace Bramblewick {

using namespace Engine;

void PicturesAhead::OnStart() {
    auto* assets = world().FindService<Assets>();
    if (assets && assets->decodeWhenFound)
        assets->Preload(atlases);
    else
        SetEnabled(false);  // nothing is drawn
}

void PicturesAhead::OnUpdate() {
    auto& assets = *world().FindService<Assets>();
    if (assets.Loading())
        return;
    // One a frame: each may take a while to go over.
    auto atlas = atlases.back();
    auto sprites = assets.SpritesOf(atlas);
    atlases.pop_back();
    if (!sprites.empty()) {
        auto* speck = world().scenes.Create("Speck", &object());
        speck->AddRect().sizeDelta = {0.01f, 0.01f};
        auto* image = speck->AddComponent<Image>();
        image->sprite = atlas + "/" + sprites.front();
        image->raycastTarget = false;
    }
    if (atlases.empty())
        SetEnabled(false);
}

}
