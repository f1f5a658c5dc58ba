#include "framework/persistence/DataController.h"

namespace Lodestar {

void DataControllerBase::OnInjected() {
    ExpectData();
    core->onStop.Add(this, [this] {
        Save();
        coreStopped = true;
    });
    core->onStart.Add(this, [this] { OnStart(); });
    core->onStartLate.Add(this, [this] {
        storage->ByItself([this] {
            Init();
            if (wasStored)
                Save();  // what an update has added isn't played either
        });
    });
}

void DataControllerBase::Load() {
    LoadData();
    wasStored = IsLoaded();
    if (!wasStored)
        CreateData();
}

void DataControllerBase::Save() {
    if (!coreStopped && IsLoaded())
        Put();
}

void DataControllerBase::InvokeMethod(const std::string& name) {
    for (auto& [id, step] : migrations)
        if (id == name)
            return step();
}

bool DataControllerBase::HasMigration(const std::string& id) const {
    return std::ranges::any_of(
        migrations, [&](auto& step) { return std::string_view(step.first).substr(0, step.first.rfind('_')) == id; });
}

}
