#pragma once
#include "engine/base/Event.h"
#include "framework/core/Callback.h"
#include "framework/core/SagaInfo.h"

namespace Bramblewick {

struct SagaModificator : virtual SagaInfo {
    // The road into the next level, with its start window first if wanted; or what stands in its way.
    virtual void StartProceedLevel(bool isShowDialog) = 0;
    virtual bool IsEveryLevelWon() const = 0;
    virtual void GoToNext() = 0;  // that level has been won
    // Too few stars for a wish: the way to more of them is the next level.
    virtual void ShowNotEnoughResourceWindow(Callback<> onClose) = 0;
    Engine::Event<int> OnProceedLevelChanged;  // the next level
protected:
    ~SagaModificator() = default;
};

struct SagaLevelEditorLoader : virtual SagaInfo {                   // for developers
    virtual void GoToMatch3LevelWithoutSavingState(int level) = 0;  // saves it, whatever its name says
protected:
    ~SagaLevelEditorLoader() = default;
};

}
