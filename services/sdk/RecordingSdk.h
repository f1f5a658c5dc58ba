#pragma once
#include "engine/base/Object.h"
#include "services/sdk/NativeBridge.h"
#include <functional>
#include <map>

namespace PublisherSdk {

// For tests: writes down each call, and answers as the test says.
//     RecordingSdk sdk;
//     game.core.Mock<NativeBridge>(sdk);
//     sdk.answers["canStartPurchase"] = true;
//     EXPECT_EQ(sdk.calls.back(), "publisherPurchaseEngineWrapper.beginPurchase(\"com.game.gems\")");
struct RecordingSdk : Object, NativeBridge {
    std::vector<std::string> calls;
    std::map<std::string, NativeValue> answers;  // by method; others answer with nothing
    std::function<NativeValue(const std::string& method)> answer;

    NativeValue CallStatic(
        const std::string& className, const std::string& method, const NativeArguments& arguments) override;
};

}
