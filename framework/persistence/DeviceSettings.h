#pragma once
#include "engine/scene/World.h"
#include "framework/persistence/Storage.h"

namespace Lodestar {

// What is chosen for this device, such as its language: it stays whoever plays, and whatever becomes of his save.
//     DeviceSettings::Of(world()).Put("audio", state);
class DeviceSettings : public Engine::Service {
public:
    static DeviceSettings& Of(Engine::World& world);

    template <class T> std::optional<T> Get(const std::string& key) const {
        std::optional<T> value(std::in_place);
        if (!Read(key, Engine::TypeOf<T>(), &*value))
            value.reset();
        return value;
    }
    // What older versions have kept in the player's save holds until there is something here.
    template <class T> std::optional<T> GetOrTakeFrom(Storage& save, const std::string& key) {
        auto value = Get<T>(key);
        if (!value && (value = save.GetIfSound<T>(key)))
            Put(key, *value);
        return value;
    }
    template <class T> void Put(const std::string& key, const T& value) { Write(key, Engine::ToJson(value)); }

private:
    bool Read(const std::string& key, const Engine::Type& type, void* value) const;
    void Write(const std::string& key, std::string text);
    std::string path;  // empty: this world keeps nothing
    std::map<std::string, std::string> texts;
};

}

namespace Bramblewick {
using Lodestar::DeviceSettings;
}
