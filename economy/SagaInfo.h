#pragma once
#include <functional>

// The saga: one match-3 level after the other.
namespace Bramblewick::Saga {

struct SagaInfo {
    virtual int ProceedLevel() const = 0;  // the next level to play, from 1
protected:
    ~SagaInfo() = default;
};

struct SagaModificator : virtual SagaInfo {
    virtual void GoToNext() = 0;                           // that level has been won
    std::function<void(int level)> OnProceedLevelChanged;  // one for all: combine yours with what it holds
protected:
    ~SagaModificator() = default;
};

}

namespace Bramblewick {
using Saga::SagaInfo;
using Saga::SagaModificator;
}
