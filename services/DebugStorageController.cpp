#include "services/DebugStorageController.h"
#include "engine/base/Files.h"
#include "framework/core/Log.h"
#include "framework/link/IRpcClient.h"
#include "framework/persistence/LocalStorageImpl.h"
#include "framework/persistence/SaveWriter.h"
#include "services/GameBehaviourController.h"

namespace Bramblewick {

using Lodestar::LocalStorageImpl;

std::string DebugStorageController::DumpOf(int level) const {
    return world().dataFolder + "/SaveDumps/saveDump" + std::to_string(level);
}
bool DebugStorageController::HasSaveForLevel(int level) const { return ReadFile(DumpOf(level)).has_value(); }

void DebugStorageController::DumpSave() {
    MakeFolder(world().dataFolder + "/SaveDumps");
    CopySaveTo(DumpOf(saga ? saga->ProceedLevel() : 1));
}

bool DebugStorageController::ResetSaveToLevel(int level) { return HasSaveForLevel(level) && GoBackTo(DumpOf(level)); }

bool DebugStorageController::CopySaveTo(const std::string& file) {
    storage->Save(true);
    auto save = ReadFile(LocalStorageImpl::FilePath(world()));
    std::string error;
    if (!save || WriteFile(file, *save, &error))
        return save.has_value();  // a game without a folder keeps nothing
    Log::Error("The save can't be copied: " + error);
    return false;
}

bool DebugStorageController::GoBackTo(const std::string& file) {
    auto copy = ReadFile(file);
    if (!copy || !storage->IsSound(*copy)) {
        Log::Error(file + (copy ? " isn't a sound save" : " can't be read"));
        return false;
    }
    Lodestar::SaveWriter::Of(world()).Wait();
    std::string error;
    if (!WriteFile(LocalStorageImpl::FilePath(world()), *copy, &error)) {
        Log::Error("The save can't be replaced: " + error);
        return false;
    }
    // The server forgets its save, too, and takes this one at the next start.
    rpc->SendImmediately("save", "clearAll", Lodestar::NoArguments{});
    rpc->SendNow(1);
    // What the controllers save now dies with the core.
    world().scheduler.SetTimeScale(1);
    GameBehaviourController::RestartApplicationWithDestroyStorage(world(), false);
    return true;
}

}
