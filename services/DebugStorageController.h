#pragma once
#include "framework/core/Offered.h"
#include "framework/core/SagaInfo.h"
#include "framework/persistence/Storage.h"

namespace Lodestar {
class IRpcClient;
}
namespace Bramblewick {

// For developers: a copy of the save for each saga level, to go back to.
class DebugStorageController : public Object {
public:
    void DumpSave();  // of the level that the player is at
    bool HasSaveForLevel(int level) const;
    bool ResetSaveToLevel(int level);  // the game starts anew with it; false when there is none
    // A copy of the save, as it is now, and back to one: that replaces the whole player, here and on the server, and
    // the game starts anew. False, and nothing has changed, when the file can't be written or isn't a sound save; the
    // log says why.
    bool CopySaveTo(const std::string& file);
    bool GoBackTo(const std::string& file);

private:
    std::string DumpOf(int level) const;
    Dependency<LocalStorage> storage{this};
    Dependency<Lodestar::IRpcClient> rpc{this};
    Offered<SagaInfo> saga{this};
};

}
