#include "engine/base/Random.h"

namespace Engine {

// xoroshiro128+, seeded by splitmix64.
static std::uint64_t Rotate(std::uint64_t x, int by) { return x << by | x >> (64 - by); }

void Random::Seed(std::uint64_t seed) {
    for (auto& word : state) {
        std::uint64_t z = seed += 0x9e3779b97f4a7c15;
        z = (z ^ z >> 30) * 0xbf58476d1ce4e5b9;
        z = (z ^ z >> 27) * 0x94d049bb133111eb;
        word = z ^ z >> 31;
    }
}

std::uint32_t Random::Next() {
    auto a = state[0], b = state[1], sum = a + b;
    b ^= a;
    state[0] = Rotate(a, 24) ^ b ^ b << 16;
    state[1] = Rotate(b, 37);
    return std::uint32_t(sum >> 32);
}

int Random::Range(int from, int to) {
    if (to <= from)
        return from;
    auto width = std::uint32_t(to) - std::uint32_t(from);
    return int(std::uint32_t(from) + std::uint32_t(std::uint64_t(Next()) * width >> 32));
}

float Random::Range(float from, float to) {
    auto t = double(Next() >> 8) / 0xffffff;
    return float(from * (1 - t) + to * t);
}

}
