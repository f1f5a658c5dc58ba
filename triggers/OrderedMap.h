/*
 * Keeps the entries in a list, which gives the order, and finds them through a hash table of
 * iterators into it. The table's keys are views of the texts in the list, so each change must keep
 * both in step.
 */
#pragma once
#include "engine/base/Reflect.h"
#include <list>
#include <string>
#include <string_view>
#include <unordered_map>

namespace Bramblewick::Triggers {

// Values by text, in the order in which they were added; JSON keeps that order, too. A value never moves.
template <class V> class OrderedMap {
    using Entry = std::pair<const std::string, V>;

public:
    using key_type = std::string;
    using mapped_type = V;

    OrderedMap() = default;
    // Moving a list keeps its nodes in place, so iterators and views stay good. A copy's table
    // would point into the old list; declaring the moves rules copies out.
    OrderedMap(OrderedMap&&) = default;
    OrderedMap& operator=(OrderedMap&&) = default;

    V* Find(std::string_view key) {
        auto found = byKey.find(key);
        return found == byKey.end() ? nullptr : &found->second->second;
    }
    const V* Find(std::string_view key) const { return const_cast<OrderedMap*>(this)->Find(key); }
    V& operator[](std::string key) {
        if (V* known = Find(key))
            return *known;
        // The entry comes first because the table must view the text in the list: the parameter is
        // gone after the return.
        auto added = entries.emplace(entries.end(), std::move(key), V());
        byKey.emplace(added->first, added);
        return added->second;
    }
    void Remove(std::string_view key) {
        auto found = byKey.find(key);
        if (found == byKey.end())
            return;
        auto entry = found->second;  // its text is the key of both
        byKey.erase(found);
        entries.erase(entry);
    }
    void clear() {
        // The table goes first, while the texts that it views still exist.
        byKey.clear();
        entries.clear();
    }
    auto begin() { return entries.begin(); }
    auto end() { return entries.end(); }
    auto begin() const { return entries.begin(); }
    auto end() const { return entries.end(); }
    std::size_t size() const { return entries.size(); }

private:
    std::list<Entry> entries;
    std::unordered_map<std::string_view, typename std::list<Entry>::iterator> byKey;
};

}

template <class V> struct Engine::Reflection<Bramblewick::Triggers::OrderedMap<V>>
    : Engine::MapReflection<Bramblewick::Triggers::OrderedMap<V>> {};
