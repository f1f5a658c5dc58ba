#pragma once
#include "framework/core/Reference.h"
#include "ui/rewards/IObjectRewardProvider.h"

namespace Bramblewick {

namespace Audio {
class AudioManager;
}
class ItemGraphicsSettings;
class UiCanvas;

class ObjectRewardProvider : public Engine::Object, public IObjectRewardProvider {
public:
    Engine::SceneObject* CreateRewardItemObject(const RewardItem& item) override {
        return CreateRewardItemObjectWithGlow(item, false);
    }
    Engine::SceneObject* CreateRewardItemObjectWithGlow(const RewardItem& item, bool glow) override;
    void TryFlyObject(
        FlyingInterfaceItemObject& flyingObject, Engine::SceneObject& target, const RewardFlight& flight) override;
    void TryFlyObject(FlyingInterfaceItemObject& flyingObject, ItemType itemType, Engine::SceneObject* target,
        const RewardFlight& flight) override;
    FlyingInterfaceItemObject* CreateFlyingObject(const FlyingInterfaceItemObject& flyingObject) override;

    // The jump of what has been hit.
    static void AnimateTargetReaction(Engine::SceneObject& target, Callback<> onComplete = {});

private:
    Engine::SceneObject* Container() const;
    void Chime(const RewardFlight& flight);

    Engine::Dependency<ItemGraphicsSettings> itemGraphicsSettings{this};
    Engine::Dependency<Audio::AudioManager> audioManager{this};
    Reference<UiCanvas> canvasRef{this};
};

}
