#include "match3/flow/LevelFlow.h"
#include "match3/flow/LivesRouter.h"
#include "match3/flow/Match3Controller.h"

namespace Bramblewick {

void Match3FlowModule(Injectables& module) {
    using namespace Match3;
    module.Singleton<Match3Controller, IMatch3Controller, PlayedLevel, IMatch3Events, LevelStarter>();
    module.Singleton<LivesRouter, Match3LivesController>();
    module.Singleton<LevelFlow, LevelFlow, LevelListener>();
}

}
