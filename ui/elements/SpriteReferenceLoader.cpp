/*
 * Hides the object while its sprite's bundle is awaited, then sets the sprite and restores the
 * activity. OnStart begins the wait and Finish ends it. In between, OnActivityChanged notes what
 * others ask for, and a flag keeps the loader's own switching out of that note.
 */
#include "ui/elements/SpriteReferenceLoader.h"
#include "content/AssetLookup.h"
#include "engine/assets/Assets.h"
#include "framework/core/Callback.h"

namespace Bramblewick {

using namespace Engine;

void SpriteReferenceLoader::OnStart() {
    auto& manager = AssetLookup::Of(world());
    isProcessing = true;
    if (isHiddenUntilLoaded) {
        targetActivity = object().ActiveSelf();
        SetActiveUnprocessed(false);
    }
    // The manager waits: this object is switched off.
    manager.WaitForBundle(spriteRef.BundleName, 0.5f, Callback<>(this, [this] { Finish(); }));
}

void SpriteReferenceLoader::Finish() {
    // Without the sprite the image keeps what it had, but the object gets its activity back all
    // the same.
    if (world().FindService<Assets>()->HasSprite(spriteRef.AssetPath))
        image->sprite = spriteRef.AssetPath;
    isProcessing = false;
    if (isHiddenUntilLoaded)
        SetActiveUnprocessed(targetActivity);
    SetEnabled(false);
}

void SpriteReferenceLoader::SetActiveUnprocessed(bool active) {
    if (object().ActiveSelf() == active)
        return;
    skipNextActivityChange = true;
    object().SetActive(active);
    skipNextActivityChange = false;  // also when something above is off, and nothing was told
}

// If others switch the object on while it waits, true is noted and it is hidden again at once;
// Finish then shows it.
void SpriteReferenceLoader::OnActivityChanged(bool active) {
    if (skipNextActivityChange || !isHiddenUntilLoaded || !isProcessing)
        return;
    targetActivity = active;
    SetActiveUnprocessed(false);
}

}
