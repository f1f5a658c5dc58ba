#pragma once
#include "engine/base/Reflect.h"
#include "framework/core/Check.h"
#include <algorithm>
#include <vector>

namespace Bramblewick {

template <class TKey, class TValue> struct EngineDictionaryEntry {
    TKey key{};
    TValue value{};
    REFLECT(key, value)
    bool operator==(const EngineDictionaryEntry&) const = default;
};

// A dictionary for settings that designers edit: stored as a list, and it keeps the order in which they wrote it.
//     EngineDictionary<ItemType, SpriteRef> icons;      // {"list": [{"key": "Star", "value": "ui/icon_star"}]}
// It takes no key that is there already, and sets no value of one that isn't.
template <class TKey, class TValue, class TEntry = EngineDictionaryEntry<TKey, TValue>> class EngineDictionary {
public:
    const TValue& At(const TKey& key) const { return Find(*this, key).value; }  // throws std::out_of_range
    void Set(const TKey& key, TValue value) { Find(*this, key).value = std::move(value); }
    const TEntry& Entry(std::size_t position) const { return list.at(position); }
    std::size_t Count() const { return list.size(); }
    void Clear() { list.clear(); }

    std::vector<TKey> Keys() const { return Each(&TEntry::key); }
    std::vector<TValue> Values() const { return Each(&TEntry::value); }

    void Add(TKey key, TValue value) {
        Lodestar::Check::False<Lodestar::ArgumentException>(ContainsKey(key), "Key {0} is already exists", key);
        TEntry entry;
        entry.key = std::move(key);
        entry.value = std::move(value);
        list.push_back(std::move(entry));
    }
    bool Remove(const TKey& key) {
        return std::erase_if(list, [&](const TEntry& entry) { return entry.key == key; }) > 0;
    }
    bool ContainsKey(const TKey& key) const { return std::ranges::find(list, key, &TEntry::key) != list.end(); }
    bool Contains(const TEntry& entry) const { return std::ranges::find(list, entry) != list.end(); }
    bool TryGetValue(const TKey& key, TValue& value) const {
        auto found = std::ranges::find(list, key, &TEntry::key);
        value = found == list.end() ? TValue{} : found->value;
        return found != list.end();
    }
    REFLECT(list)

private:
    template <class Self> static auto& Find(Self& self, const TKey& key) {
        auto found = std::ranges::find(self.list, key, &TEntry::key);
        Lodestar::Check::True<std::out_of_range>(found != self.list.end(), "Key {0} is not found", key);
        return *found;
    }
    template <class T, class Owner> std::vector<T> Each(T Owner::* member) const {
        std::vector<T> all;
        for (auto& entry : list)
            all.push_back(entry.*member);
        return all;
    }
    std::vector<TEntry> list;
};

}
