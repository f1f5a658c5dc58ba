#include "services/DebugStorageController.h"
#include "engine/base/Files.h"
#include "framework/core/Check.h"
#include "framework/persistence/LocalStorageImpl.h"
#include "framework/persistence/SaveWriter.h"
#include "services/GameBehaviourController.h"

namespace Bramblewick {

static void Copy(const std::string& from, const std::string& to) {
    auto content = ReadFile(from);
    std::string error = from + " can't be read";
    Check::True<std::runtime_error>(content && WriteFile(to, *content, &error), error);
}

std::string DebugStorageController::DumpOf(int level) const {
    return world().dataFolder + "/SaveDumps/saveDump" + std::to_string(level);
}
bool DebugStorageController::HasSaveForLevel(int level) const { return ReadFile(DumpOf(level)).has_value(); }

void DebugStorageController::DumpSave() {
    MakeFolder(world().dataFolder + "/SaveDumps");
    auto file = Lodestar::LocalStorageImpl::FilePath(world());
    if (!ReadFile(file))
        return;
    storage->Save(true);
    Copy(file, DumpOf(saga ? saga->ProceedLevel() : 1));
}

bool DebugStorageController::ResetSaveToLevel(int level) {
    if (!HasSaveForLevel(level))
        return false;
    Lodestar::SaveWriter::Of(world()).Wait();
    Copy(DumpOf(level), Lodestar::LocalStorageImpl::FilePath(world()));
    // What the controllers save now dies with the core.
    GameBehaviourController::RestartApplicationWithDestroyStorage(world(), false);
    return true;
}

}
