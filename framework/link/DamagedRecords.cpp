#include "framework/link/DamagedRecords.h"
#include "engine/base/Json.h"
#include "framework/link/Answers.h"
#include <algorithm>

namespace Lodestar {

void DamagedRecords::Start(LocalStorage& localStore, SerializationProvider& serializationProvider) {
    store = &localStore;
    provider = &serializationProvider;
    newPlayer = std::ranges::none_of(
        store->Data(), [](auto& pair) { return pair.first.starts_with(prefix) || pair.first == metaKey; });
}

std::optional<std::string> DamagedRecords::Stored(const std::string& key) const {
    return store->GetSerialized(std::string(prefix) + key);
}

bool DamagedRecords::Reads(const std::string& key, const std::optional<std::string>& text) const {
    if (!text || text->empty() || *text == "null")
        return false;
    auto shape = shapes.find(key);
    if (shape == shapes.end())
        return true;
    try {
        provider->Deserialize(shape->second.type(), shape->second.make().get(), *text, key);
        return true;
    } catch (const Engine::JsonError&) {
        return false;
    }
}

DamagedRecords::Keys DamagedRecords::Doubtful() const {
    auto keys = damaged;
    if (!started && !newPlayer && !cleared)
        for (auto& [key, shape] : shapes)
            if (!Reads(key))
                keys.insert(key);
    return keys;
}

void DamagedRecords::GameStarts() {
    started = true;
    if (newPlayer || cleared)
        return;
    for (auto& [key, shape] : shapes)
        if (!Stored(key) && !nowhere.contains(key))  // one that is there but can't be read may still be migrated
            damaged.insert(key);
}

bool DamagedRecords::Mend(const Storage::Texts& theirs) {
    for (auto& key : Doubtful()) {
        auto found = theirs.find(key);
        if (found == theirs.end()) {  // nothing there that could be lost
            damaged.erase(key);
            nowhere.insert(key);
            continue;
        }
        auto text = SaveFromWire(found->second);
        if (!Reads(key, text))
            continue;  // stays as it is, for a later version that may read it
        if (Stored(key) != text && (started || Reads(key)))
            return false;
        store->PutSerialized(std::string(prefix) + key, text);
        damaged.erase(key);
    }
    return true;
}

}
