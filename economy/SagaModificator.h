#pragma once
#include "engine/base/Event.h"
#include "framework/core/SagaInfo.h"

namespace Bramblewick {

struct SagaModificator : virtual SagaInfo {
    virtual void GoToNext() = 0;               // that level has been won
    Engine::Event<int> OnProceedLevelChanged;  // the next level
protected:
    ~SagaModificator() = default;
};

}
