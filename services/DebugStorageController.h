#pragma once
#include "framework/core/Core.h"
#include "framework/core/Offered.h"
#include "framework/core/SagaInfo.h"
#include "framework/persistence/Storage.h"

namespace Bramblewick {

// For developers: a copy of the save for each saga level, to go back to.
class DebugStorageController : public Object {
public:
    void DumpSave();  // of the level that the player is at
    bool HasSaveForLevel(int level) const;
    bool ResetSaveToLevel(int level);  // the game starts anew with it; false when there is none
private:
    std::string DumpOf(int level) const;
    Dependency<LocalStorage> storage{this};
    Dependency<Core> core{this};
    Offered<SagaInfo> saga{this};
};

}
