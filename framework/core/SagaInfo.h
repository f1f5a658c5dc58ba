#pragma once

namespace Bramblewick {

// How far the player has come in the saga, the row of match-3 levels. Whoever keeps it offers itself as this.
struct SagaInfo {
    virtual int ProceedLevel() const = 0;  // the next level to play, from 1
protected:
    ~SagaInfo() = default;
};

}
