#pragma once
#include "engine/scene/World.h"
#include "framework/persistence/SerializationProvider.h"

namespace Lodestar {

// Records in files of their own beside the save, for what is large and may be lost. None yet.
class Cache : public Engine::Object {
public:
    template <class T> void Save(const std::string& key, const T& data) {
        Write(key, serializationProvider->serialize(data));
    }
    template <class T> std::optional<T> Load(const std::string& key) {  // nothing when there is no such file
        auto text = Read(key);
        return text ? std::optional(serializationProvider->deserialize<T>(*text)) : std::nullopt;
    }
    static std::string GetFileName(const std::string& key);  // its MD5 digest: any text makes a name
private:
    void Write(const std::string& key, const std::string& text) const;  // throws std::runtime_error
    std::optional<std::string> Read(const std::string& key) const;
    Engine::Dependency<SerializationProvider> serializationProvider{this};
};

}
