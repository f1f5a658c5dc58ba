#pragma once
#include "engine/scene/World.h"
#include "framework/persistence/SerializationProvider.h"

namespace Lodestar {

class JsonSerializationProvider : public Engine::Object, public SerializationProvider {
public:
    std::string Serialize(const Engine::Type& type, const void* value, std::string buffer) override {
        return Engine::WriteJson(type, value, {&world().records, false, {}}, std::move(buffer));
    }
    void Deserialize(const Engine::Type& type, void* value, std::string_view text, std::string_view source) override {
        Engine::ReadJson(type, value, text, {&world().records, false, source});
    }
};

}
