#pragma once
#include "engine/ui/Widgets.h"
#include "framework/core/BaseBehaviour.h"
#include "framework/core/BaseSettingsAsset.h"
#include "services/Rewards.h"

namespace Bramblewick {
class ItemGraphicsSettings;
class IObjectRewardProvider;
class ScreenSpaceInterfaceDialog;
class ScreenSpaceInterfaceRewardsDialog;
}

// Bubbles that tell what the end of a stage brings.
namespace Bramblewick::Events {

class AdventureSettings;

// All of it in a row, as icons of rewards. The stages' buildings ask for it.
class PopupRewardsOverlay : public BaseBehaviour {
public:
    // Stages count from 0. Its tail points at the place, if any. Nothing while it is there.
    void Show(int stage, std::optional<Engine::Vec2> screenPoint = {});
    COMPONENT(PopupRewardsOverlay, BaseBehaviour)
    REFLECT(rewardPopup)

private:
    Engine::Link<ScreenSpaceInterfaceRewardsDialog> rewardPopup{this};
    Engine::Dependency<AdventureSettings> eventSettings{this};
    Engine::Dependency<IObjectRewardProvider> rewards{this};
};

// One reward in a bubble.
class StageRewardPopupElementBehaviour : public Engine::Component {
public:
    void Show(const Engine::SpriteRef& sprite, const std::string& message);
    void Hide();
    COMPONENT(StageRewardPopupElementBehaviour, Engine::Component)
    REFLECT(image, text)
private:
    Engine::Link<Engine::Image> image{this};
    Engine::Link<Engine::Text> text{this};
};

// The same for at most three, each kind with a look of its own; scenes may call it.
class PopupOverlay : public BaseBehaviour {
public:
    void Show(int stage);
    COMPONENT(PopupOverlay, BaseBehaviour)
    REFLECT(rewardPopup, rewardTemplate, coinsTemplate, livesTemplate)

private:
    Engine::SceneObject* Element(const RewardItem& reward);
    Engine::Link<ScreenSpaceInterfaceDialog> rewardPopup{this};
    Engine::Link<StageRewardPopupElementBehaviour> rewardTemplate{this}, coinsTemplate{this}, livesTemplate{this};
    Engine::Dependency<AdventureSettings> eventSettings{this};
    Engine::Dependency<ItemGraphicsSettings> itemGraphicsSettings{this};
};

// Pictures of rewards in the adventure's own style: Graphics/AdventureRewardGraphics.json.
class AdventureRewardGraphicsSettings : public BaseSettingsAsset {
public:
    struct Entry {
        ItemType type{};
        Engine::SpriteRef icon;
        REFLECT(type, icon)
    };
    std::vector<Entry> rewardPopupEntries;
    REFLECT(rewardPopupEntries)
    Engine::SpriteRef Item(ItemType type) const;  // none: it has no picture here
};

}
