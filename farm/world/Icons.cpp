#include "farm/world/Icons.h"
#include "framework/core/Check.h"

namespace Bramblewick {

const ResourceIcons::Item* ResourceIcons::FindItem(Wishes::Resource resource) const {
    for (auto& item : icons)
        if (item.resource == resource)
            return &item;
    Log::Warning("Item for Resource {0} not found", resource);
    return nullptr;
}

Engine::SpriteRef ResourceIcons::GetSprite(Wishes::Resource resource) const {
    auto* item = FindItem(resource);
    if (!item || !item->icon)
        Check::Throw<CheckingException>("Icon for Resource " + Engine::ToText(resource) + " is null");
    return item->icon;
}

Engine::SpriteRef AccessoryIcons::GetAccessorySprite(
    Farm::Info::AnimalArchetype archetype, std::string_view accessoryKey) const {
    for (auto& animal : animals) {
        if (animal.type != archetype)
            continue;
        for (auto& item : animal.items)
            if (item.key == accessoryKey)
                return item.icon;
        break;
    }
    return {};
}

}
