#pragma once
#include <functional>

namespace Bramblewick {

// Who saves a part of what a won level brings, and shows it at its end. The store offers it.
//     Offered<LevelSavings> savings{this};
struct LevelSavings {
    virtual void ShowSavings(std::function<void()> onComplete) = 0;  // at once when there is nothing to show

protected:
    ~LevelSavings() = default;
};

}
