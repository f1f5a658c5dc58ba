#pragma once
#include "framework/core/Names.h"
#include <functional>
#include <string>

// What the loading scene asks of other rooms once the game has started. The singleton that can do it offers itself
// under this type as well:
//     module.Singleton<TutorialController, GameStart::Tutorials>();
// Until somebody does, that step is left out.
namespace Bramblewick::GameStart {

struct Tutorials {
    virtual bool IsBlockFinished(const std::string& block) const = 0;
    virtual void CountSession() = 0;  // "sessions_count" grows by 1
};
struct Farm {
    virtual void LoadMyFarm() = 0;  // the player's present one
};
struct Purchases {
    virtual void LoadPurchases() = 0;
};

}
