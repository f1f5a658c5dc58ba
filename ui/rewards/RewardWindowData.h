#pragma once
#include "framework/core/Callback.h"

namespace Bramblewick {

// What the window "RewardWindow", a present to open, needs to know.
struct RewardWindowData {
    Callback<> onComplete;  // the gift is open
    int count = 0;
};

// And "ConnectFacebookRewardWindow", the thanks for signing in.
struct ConnectFacebookRewardData {
    int CoinsCount = 0;
};

}
