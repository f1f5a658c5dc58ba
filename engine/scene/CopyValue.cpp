#include "engine/scene/CopyValue.h"
#include <cstring>

namespace Engine {

void CopyValue(const Type& type, void* to, const void* from, const Records& records) {
    struct Copy {
        const Type& type;
        void* to;
        const Records& records;
        const void* key = nullptr;
        std::size_t index = 0;
    };
    switch (type.kind) {
    case Type::Kind::Bool:
    case Type::Kind::Integer:
    case Type::Kind::Real:
    case Type::Kind::Enum:
    case Type::Kind::Tuple: std::memcpy(to, from, type.size); break;
    case Type::Kind::Text: *static_cast<std::string*>(to) = *static_cast<const std::string*>(from); break;
    case Type::Kind::List:
    case Type::Kind::Map:
    case Type::Kind::Optional: {
        Copy copy{type, to, records};
        type.clear(to);
        type.each(from, &copy, [](void* context, const void* key, const void* value) {
            auto& c = *static_cast<Copy*>(context);
            c.key = key;
            void* added = c.type.add(c.to, c.index++, &c, [](void* same, void* into) {
                auto& of = *static_cast<Copy*>(same);
                CopyValue(of.type.key(), into, of.key, of.records);
            });
            if (added)
                CopyValue(c.type.element(), added, value, c.records);
        });
        break;
    }
    case Type::Kind::Record:
        for (auto& m : type.members)
            CopyValue(m.type(), static_cast<char*>(to) + m.offset, static_cast<const char*>(from) + m.offset, records);
        break;
    case Type::Kind::Pointer: {
        JsonOptions options;
        options.records = &records;
        ReadJson(type, to, WriteJson(type, from, options), options);
        break;
    }
    case Type::Kind::Custom:
        if (type.plain) {
            std::memcpy(to, from, type.size);
            break;
        }
        std::string text;
        type.toText(from, text);
        type.fromText(to, text);
        break;
    }
}

}
