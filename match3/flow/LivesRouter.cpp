#include "match3/flow/LivesRouter.h"

namespace Bramblewick::Match3 {

IMatch3Lives& LivesRouter::Current() const {
    return match3->IsSagaLevel() || !eventLives ? static_cast<IMatch3Lives&>(*match3) : *eventLives;
}

}
