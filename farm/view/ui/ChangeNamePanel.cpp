#include "farm/view/ui/ChangeNamePanel.h"
#include "framework/core/Log.h"
#include "services/ButtonBackController.h"
#include "text/Strings.h"

namespace Bramblewick::Farm::UI {

using namespace Engine;

void ChangeNamePanel::OnAwake() {
    randomizeButton->onClick.Add(this, [this] { RandomizeName(); });
    renameConfirmButton->onClick.Add(this, [this] { ConfirmName(); });
    editNameButton->onClick.Add(this, [this] { EditName(); });
    renameText->onSubmit.Add(this, [this](const std::string&) { ConfirmName(); });
}

void ChangeNamePanel::Init(const Settings::FarmAnimalSettingsItem* settings) { ownerSettings = settings; }

void ChangeNamePanel::Show() {
    if (std::exchange(shown, true))
        return;
    fade->Show();
    buttonBackController->EscapeActions.Add(this, [this] { ConfirmName(); });
}

void ChangeNamePanel::Hide() {
    fade->Hide();
    if (!std::exchange(shown, false))
        return;
    buttonBackController->EscapeActions.Remove(this);
    if (renameText->Focused())
        world().FindService<Input>()->SetTextFocus(nullptr);
}

void ChangeNamePanel::RandomizeName() {
    std::string name;
    if (!ownerSettings)
        Log::Error("There are no animal data for animal {0} in FarmAnimalSettings!", nullptr);
    else if (!ownerSettings->DefaultNames.empty())
        name = Strings::Of(world()).Get(ChanceForShow(*this).Pick(ownerSettings->DefaultNames));
    renameText->SetText(name);
}

void ChangeNamePanel::AutoRename() {
    RandomizeName();
    ChangeName();
}

void ChangeNamePanel::ChangeName(const std::optional<std::string>& name) {
    NameChanged(name.value_or(renameText->text));
}

void ChangeNamePanel::UpdateName(const std::string& name) { renameText->SetText(name); }

std::string ChangeNamePanel::CleanName() const {
    auto name = renameText->text;
    for (std::string_view space : {" ", "\u00A0", "\u3000"})
        for (auto at = name.find(space); at != std::string::npos; at = name.find(space, at))
            name.erase(at, space.size());
    return name;
}

void ChangeNamePanel::ConfirmName() {
    auto name = CleanName();
    if (name.empty()) {  // the field says so
        renameText->Shake();
        return EditName();
    }
    NameChanged(name);
    RenameConfirmed();
}

}
