#include "cheats/SaveSnapshots.h"
#include "economy/SagaModificator.h"
#include "engine/base/Files.h"
#include "framework/core/Log.h"
#include <filesystem>

namespace Bramblewick::Cheater {

namespace fs = std::filesystem;

void SaveSnapshots::OnInjected() {
    if (core->config().developerMode)
        saga->OnProceedLevelChanged.Add(this, [this](int) { Take(); });
}

void SaveSnapshots::Take() {
    saves->CopySaveTo(world().dataFolder + "/level_" + std::to_string(saga->ProceedLevel() - 1) + ".db");
}

std::vector<std::string> SaveSnapshots::Names() const {
    std::vector<std::string> names;
    std::error_code none;
    for (auto& entry : fs::directory_iterator(world().dataFolder, none)) {
        auto file = entry.path().filename().string();
        bool isSave =
            file.ends_with("storage.db") || file.starts_with("storage.");  // or that of somebody who isn't playing
        if (entry.path().extension() == ".db" && !isSave)
            names.push_back(entry.path().stem().string());
    }
    std::ranges::sort(names);
    return names;
}

bool SaveSnapshots::Restore(const std::string& name) {
    auto names = Names();
    if (std::ranges::find(names, name) != names.end())  // what is typed is never a path
        return saves->GoBackTo(world().dataFolder + "/" + name + ".db");
    Log::Error("There is no snapshot {0}", name);
    return false;
}

void SaveSnapshots::Clear() {
    std::error_code error;
    for (auto& name : Names())
        fs::remove(world().dataFolder + "/" + name + ".db", error);
}

}
