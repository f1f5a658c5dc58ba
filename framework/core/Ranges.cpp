#include "framework/core/Ranges.h"
#include <numeric>

namespace Bramblewick {

template <class T> static int IndexAt(T at, const std::vector<T>& weights) {
    for (std::size_t i = 0; i < weights.size(); ++i) {
        if (weights[i] >= at)
            return int(i);
        at -= weights[i];
    }
    return -1;
}
int RandomUtils::GetIndexByWeight(const std::vector<int>& weights, Random& random) {
    return IndexAt(random.Range(0, std::accumulate(weights.begin(), weights.end(), 0) + 1), weights);
}
int RandomUtils::GetIndexByWeight(const std::vector<float>& weights, Random& random) {
    return IndexAt(random.Range(0.0f, std::accumulate(weights.begin(), weights.end(), 0.0f)), weights);
}

}
