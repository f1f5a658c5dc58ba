#include "match3/model/Cell.h"
#include "match3/model/Require.h"

namespace Bramblewick::Match3 {

void Cell::UnlockSwap() {
    Require(swapLocks > 0, "Swap locks count becomes less than 0");
    --swapLocks;
}
void Cell::UnlockGravity() {
    Require(gravityLocks > 0, "Gravity locks count becomes less than 0");
    --gravityLocks;
}
void Cell::SetTimedGravityLock(int ticks) {
    if (ticks < 1)
        return;
    if (!LockedForWhile())
        LockGravity();
    lockTimer = std::max(lockTimer, ticks);
}
void Cell::DecreaseLockTimer(int delta) {
    if (LockedForWhile() && (lockTimer -= delta) < 1) {
        lockTimer = 0;
        UnlockGravity();
    }
}

}
