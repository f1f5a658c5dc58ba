#pragma once
#include "framework/core/Core.h"
#include "services/DebugStorageController.h"

namespace Bramblewick {
struct SagaModificator;
}

namespace Bramblewick::Cheater {

// Copies of the whole save, beside it: "level_7.db" comes by itself when level 7 is won.
class SaveSnapshots : public Object {
public:
    void OnInjected() override;
    std::vector<std::string> Names() const;  // without ".db", in the order of their letters
    bool Restore(const std::string& name);   // the game starts anew; false, and nothing has changed: the log says why
    void Clear();

private:
    void Take();
    Dependency<Core> core{this};
    Dependency<DebugStorageController> saves{this};
    Dependency<SagaModificator> saga{this};
};

}
