#pragma once
#include "framework/core/Callback.h"
#include <string>

// What windows of higher rooms are opened with from lower ones.
namespace Bramblewick {

namespace AssetBundles {
struct AdditionalContentLoader;
}

struct ContentLoadingWindowData {  // "ContentLoadingWindow"
    int sagaLevel = 1;             // whose content is to come
    std::string size = {};         // not shown
    Callback<> onSuccess = {}, onFailed = {};
    AssetBundles::AdditionalContentLoader* callback = nullptr;  // as long-lived as the game
};

}
