#pragma once
#include <cstdint>
#include <vector>

namespace Engine {

// One shared generator a world; the same seed gives the same game.
class Random {
public:
    explicit Random(std::uint64_t seed = 1) { Seed(seed); }
    void Seed(std::uint64_t seed);
    std::uint32_t Next();               // 32 random bits
    int Range(int from, int to);        // [from, to); from when both are equal
    float Range(float from, float to);  // [from, to], both ends included
    float Value() { return Range(0.0f, 1.0f); }
    bool Coin() { return Next() >> 31; }
    template <class T> T& Pick(std::vector<T>& list) { return list.at(Range(0, int(list.size()))); }
    template <class T> const T& Pick(const std::vector<T>& list) { return list.at(Range(0, int(list.size()))); }

private:
    std::uint64_t state[2];
};

}
