#pragma once
#include "engine/base/Random.h"
#include "engine/base/Reflect.h"
#include "framework/core/Names.h"
#include <algorithm>

namespace Bramblewick {

struct FloatRange {
    float Min = 0, Max = 0;
    REFLECT(Min, Max)
    bool operator==(const FloatRange&) const = default;
    float Random(Engine::Random& random) const { return random.Range(Min, Max); }  // both ends included
    bool IsInside(float value) const { return Min <= value && value <= Max; }
};
struct IntRange {
    int Min = 0, Max = 0;
    REFLECT(Min, Max)
    bool operator==(const IntRange&) const = default;
    int Random(Engine::Random& random) const { return random.Range(Min, Max); }  // never Max
    bool IsInside(int value) const { return Min <= value && value <= Max; }
};

struct RandomUtils {
    // The index on which a random number from 0 to the sum of the weights falls; -1 of none. With whole weights both
    // ends count, so the first has one chance more than its weight, even with 0.
    static int GetIndexByWeight(const std::vector<int>& weights, Random& random);
    static int GetIndexByWeight(const std::vector<float>& weights, Random& random);
};

template <class T> struct EnumTools {
    static T Random(Engine::Random& random) { return RandomExcluding({}, random); }
    static T RandomExcluding(
        const std::vector<T>& excludes, Engine::Random& random) {  // the first value, 0, when all are excluded
        std::vector<T> allowed;
        for (auto value : Engine::TypeOf<T>().values)
            if (std::find(excludes.begin(), excludes.end(), T(value)) == excludes.end())
                allowed.push_back(T(value));
        return allowed.empty() ? T() : random.Pick(allowed);
    }
};

}
