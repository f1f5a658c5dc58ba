#include "cheats/Module.h"
#include "cheats/CheaterButton.h"
#include "cheats/CheaterView.h"

namespace Bramblewick {

void CheatsModule(Injectables& module) {
    using namespace Cheater;
    module.SingletonAsset<CheaterSettings>("CheaterSettings");
    module.Singleton<CheaterView>();
    module.Singleton<CheaterButton>();
    LevelCheats(module);
    PlayerCheats(module);
    EventCheats(module);
    ServiceCheats(module);
    SaveCheats(module);
    MiscCheats(module);
    FeedbackCheats(module);
}

}
