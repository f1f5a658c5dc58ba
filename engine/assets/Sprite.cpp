#include "engine/assets/Sprite.h"
#include "engine/assets/Assets.h"

namespace Engine {

const SpritePtr& SpriteRef::Get(const World& world) const {
    if (!found && !name.empty())
        if (auto* assets = world.FindService<Assets>())
            found = assets->FindSprite(name);
    return found;
}

void Reflection<SpriteRef>::Describe(Type& type) {
    type.kind = Type::Kind::Custom;
    type.toText = [](const void* value, std::string& out) { out += static_cast<const SpriteRef*>(value)->Name(); };
    type.fromText = [](void* value, std::string_view text) {
        *static_cast<SpriteRef*>(value) = SpriteRef(std::string(text));
    };
}

}
