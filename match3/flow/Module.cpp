#include "match3/flow/BoosterEscalationSetting.h"
#include "match3/flow/LevelFlow.h"
#include "match3/flow/LivesRouter.h"
#include "match3/flow/Match3Controller.h"

namespace Bramblewick {

void Match3FlowModule(Injectables& module) {
    using namespace Match3;
    module.SingletonAsset<BoosterEscalationSetting>("GameDesign/BoosterEscalationSetting", "match3/base");
    module.Singleton<Match3Controller, IMatch3Controller, IMatch3Events, LevelStarter>();
    module.Singleton<LivesRouter, Match3LivesController>();
    module.Singleton<LevelFlow, LevelFlow, LevelListener>();
}

}
