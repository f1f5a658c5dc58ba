#pragma once
#include "engine/anim/Animator.h"
#include "engine/ui/Widgets.h"
#include "framework/core/BaseBehaviour.h"
#include "framework/core/BaseSettingsAsset.h"
#include "services/Rewards.h"

namespace Bramblewick {

// The picture of each kind of reward, and the template of a reward icon.
class ItemGraphicsSettings : public BaseSettingsAsset {
public:
    struct Entry {
        ItemType type{};
        Engine::SpriteRef icon;
        REFLECT(type, icon)
    };
    std::string itemObjectTemplate;
    std::vector<Entry> entries;  // each type once
    REFLECT(itemObjectTemplate, entries)
    Engine::SpriteRef Item(ItemType type) const;  // none without an entry, and an error that names it
};

// The icon of one reward with its count.
class RewardItemObject : public BaseBehaviour {
public:
    void Set(const RewardItem& item, bool glow);
    void Fly();  // it leaves its place, and its glow there
    Engine::SceneObject* GetHub() const { return hub.get(); }
    COMPONENT(RewardItemObject, BaseBehaviour)
    REFLECT(iconAnim, icon, animator, count, hub)
private:
    Engine::Dependency<ItemGraphicsSettings> itemGraphicsSettings{this};
    Engine::Link<Engine::Image> iconAnim{this}, icon{this};
    Engine::Link<Engine::Animator> animator{this};
    Engine::Link<Engine::Text> count{this};
    Engine::Link<Engine::SceneObject> hub{this};
};

}
