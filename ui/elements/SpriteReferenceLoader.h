#pragma once
#include "engine/ui/Widgets.h"
#include "framework/core/BaseBehaviour.h"

namespace Bramblewick {

// A picture in a content bundle that may still be on its way.
struct SpriteBundleReference {
    std::string BundleName;  // the bundle's path
    std::string AssetPath;   // the sprite's name: "event/snowman", "pictures/mountain"
    REFLECT(BundleName, AssetPath)
};

// Puts such a picture into the image beside it once it is there. Until then the object is hidden, and afterwards as
// active as others have asked for meanwhile.
class SpriteReferenceLoader : public BaseBehaviour {
public:
    SpriteBundleReference spriteRef;
    bool isHiddenUntilLoaded = true;
    COMPONENT(SpriteReferenceLoader, BaseBehaviour)
    REFLECT(spriteRef, isHiddenUntilLoaded)
protected:
    void OnStart() override;
    void OnEnable() override {
        BaseBehaviour::OnEnable();
        OnActivityChanged(true);
    }
    void OnDisable() override {
        BaseBehaviour::OnDisable();
        OnActivityChanged(false);
    }

private:
    void OnActivityChanged(bool active);
    void SetActiveUnprocessed(bool active);
    void Finish();
    Engine::Self<Engine::Image> image{this};
    bool targetActivity = false, skipNextActivityChange = false, isProcessing = false;
};

}
