#include "ui/rewards/RewardItemObject.h"
#include "framework/core/Log.h"
#include "framework/core/Tools.h"
#include "text/Strings.h"

namespace Bramblewick {

Engine::SpriteRef ItemGraphicsSettings::Item(ItemType type) const {
    auto found = std::ranges::find(entries, type, &Entry::type);
    if (found != entries.end())
        return found->icon;
    Log::Error("Graphics/ItemGraphics: there is no picture of {0} in entries", type);
    return {};
}

void RewardItemObject::Set(const RewardItem& item, bool glow) {
    auto sprite = itemGraphicsSettings->Item(item.Type);
    for (auto* image : {iconAnim.get(), icon.get()}) {
        image->sprite = sprite;
        image->SetEnabled(bool(sprite));  // an image without a sprite is a white field
    }
    animator->Play(glow ? "Glow" : "Static");
    count->SetText(Tools::GetRewardString(Strings::Of(world()), item));
}

void RewardItemObject::Fly() { animator->Play("Static"); }

}
