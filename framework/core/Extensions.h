#pragma once
#include "engine/base/Random.h"
#include "engine/time/Routine.h"
#include "framework/core/Check.h"
#include "framework/core/DateTime.h"
#include <algorithm>
#include <cmath>
#include <limits>

// Small operations on the containers and values of the standard library. Chance comes from the world's random source.
namespace Bramblewick {

struct EnumerableExtension {
    template <class T> static std::vector<T> OrderByRandom(std::vector<T> list, Random& random) {
        std::vector<std::pair<float, std::size_t>> order;
        for (std::size_t i = 0; i < list.size(); ++i)
            order.emplace_back(random.Value(), i);
        std::sort(order.begin(), order.end());
        std::vector<T> shuffled;
        for (auto& [key, index] : order)
            shuffled.push_back(std::move(list[index]));
        return shuffled;
    }
    template <class T>
    static std::vector<T> TakeLast(const std::vector<T>& list, int count) {  // all when there are fewer
        return {list.end() - std::clamp<std::ptrdiff_t>(count, 0, std::ssize(list)), list.end()};
    }
    template <class T> static const T& Random(const std::vector<T>& list, Engine::Random& random) {
        Check::False<Lodestar::InvalidOperationException>(
            list.empty(), "Can't get random element: enumerable is empty");
        return random.Pick(list);
    }
    template <class T> static T RandomOrDefault(const std::vector<T>& list, Engine::Random& random) {
        return list.empty() ? T() : random.Pick(list);
    }
    static int Median(
        std::vector<int> values);  // of an even count the mean of the middle two, cut toward zero; INT_MIN of none
    static double Dispersion(const std::vector<int>& values);  // the standard deviation
};

struct ListExtension {
    template <class T> static T GetElement(const std::vector<T>& list, int index) {
        return index >= 0 && index < std::ssize(list) ? list[std::size_t(index)] : T();
    }
    template <class T> static bool ElementIsInvalid(const std::vector<T>& list, int index) {
        return !GetElement(list, index);
    }
    template <class T> static T ElementAt(const std::vector<T>& list, int index) {
        T found = GetElement(list, index);
        if (!found)
            Log::Info("{0} element is null", index);
        return found;
    }
    template <class T> static bool IndexIsLast(const std::vector<T>& list, int index) {
        return index + 1 == std::ssize(list);
    }
};

// M: std::map or std::unordered_map.
struct DictionaryExtension {
    template <class M> static typename M::mapped_type GetValueOrDefault(
        const M& map, const typename M::key_type& key, typename M::mapped_type defaultValue = {}) {
        auto found = map.find(key);
        return found == map.end() ? std::move(defaultValue) : found->second;
    }
    template <class M>
    static void AddRange(M& map, const M& other, bool force) {  // without force a key that is there already is an error
        for (auto& [key, value] : other) {
            Check::True<Lodestar::ArgumentException>(
                force || !map.contains(key), "An item with the same key has already been added");
            map.insert_or_assign(key, value);
        }
    }
    template <class M> static void SwapKeys(M& map, const typename M::key_type& key1, const typename M::key_type& key2,
        const typename M::mapped_type& invalidValue) {
        auto first = GetValueOrDefault(map, key1, invalidValue), second = GetValueOrDefault(map, key2, invalidValue);
        map.erase(key1);
        map.erase(key2);
        if (first != invalidValue)
            map.insert_or_assign(key2, std::move(first));
        if (second != invalidValue)
            map.insert_or_assign(key1, std::move(second));
    }
    template <class M>
    static bool SwapValues(M& map, const typename M::key_type& key1, const typename M::key_type& key2) {
        auto first = map.find(key1), second = map.find(key2);
        if (first == map.end() || second == map.end())
            return false;
        if (first != second)
            std::swap(first->second, second->second);
        return true;
    }
};

struct TimeSpanExtension {
    // "4:05" minutes and seconds, from an hour on "1:02" hours and minutes; with tickSeconds the colon blinks.
    static std::string ToPrintableText(TimeSpan span, bool tickSeconds = false);
    static RealSeconds GetAwaiter(TimeSpan span) { return {float(TotalSeconds(span))}; }  // co_await it
};

// co_await WaitForBoolValue(getter, true): asked once a frame.
inline Until WaitForBoolValue(std::function<bool()> getter, bool targetValue) {
    return {[getter = std::move(getter), targetValue] { return getter() == targetValue; }};
}

struct ActionExtension {
    static void SafeInvoke(const std::function<void()>& action);  // what it throws becomes a warning
    static bool InvokeIfValid(const std::function<void()>& action) {
        if (action)
            action();
        return bool(action);
    }
};

}
