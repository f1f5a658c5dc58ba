#pragma once
#include "engine/base/Event.h"
#include "framework/core/SagaInfo.h"

namespace Bramblewick {

struct SagaModificator : virtual SagaInfo {
    // The road into the next level, with its start window first if wanted; or what stands in its way.
    virtual void StartProceedLevel(bool isShowDialog) = 0;
    virtual void GoToNext() = 0;               // that level has been won
    Engine::Event<int> OnProceedLevelChanged;  // the next level
protected:
    ~SagaModificator() = default;
};

}
