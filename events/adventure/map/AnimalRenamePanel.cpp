#include "events/adventure/map/AnimalRenamePanel.h"
#include "farm/world/FarmRecords.h"

namespace Bramblewick::Events {

void AnimalRenamePanel::StartRenaming(
    const Farm::Info::AnimalInfo& animal, Callback<const std::string&> onNameChanged, Callback<> onConfirmed) {
    renamePanel->NameChanged.Add(this, [onNameChanged](const std::string& name) { onNameChanged(name); });
    renamePanel->RenameConfirmed.Add(this, [onConfirmed] { onConfirmed(); });
    renamePanel->Init(farmAnimalSettings->GetAnimalTypeData(animal.Type));
    renamePanel->AutoRename();
}

void AnimalRenamePanel::Hide() {
    renamePanel->NameChanged.Remove(this);
    renamePanel->RenameConfirmed.Remove(this);
    renamePanel->Hide();
}

}
