#include "windows/NameSelectionDialog.h"
#include "engine/anim/Tween.h"
#include "framework/core/Log.h"
#include "text/Strings.h"

namespace Bramblewick {

void NameSelectionDialog::Initialize(const std::any& data) {
    WindowBehaviour::Initialize(data);
    for (auto* button : {okButton.get(), randomizeButton.get(), cancelButton.get()})
        button->onClick.Remove(this);
    nameInputField->SetText("");
    auto* given = std::any_cast<Data>(&data);
    if (!given) {
        Log::Error("NameSelectionDialog must be initialized with NameSelectionDialog.Data! Received {0}",
            data.has_value() ? data.type().name() : "null");
        return Corrupted();
    }
    currentData = *given;
    okButton->onClick.Add(this, [this] { Confirm(); });
    randomizeButton->onClick.Add(this, [this] { Randomize(); });
    cancelButton->onClick.Add(this, [this] { Cancel(); });
    nameInputField->SetText(currentData.name);
}

// Never the name that stands there, unless there is only one.
void NameSelectionDialog::Randomize() {
    std::vector<std::string> names;
    for (auto& key : currentData.DefaultNames)
        names.push_back(Strings::Of(world()).Get(key));
    if (names.size() > 1)
        std::erase(names, nameInputField->text);
    if (!names.empty())
        nameInputField->SetText(names[Engine::ChanceForShow(*this).Range(0, int(names.size()))]);
}

void NameSelectionDialog::Confirm() {
    if (!nameInputField->text.empty())
        currentData.SetName(nameInputField->text);
    Submit();
}

std::any NameSelectionDialog::ExampleData() const {
    return Data{.name = "Clover", .DefaultNames = {"animal_name_sheep_1", "animal_name_sheep_2"}};
}

void StarsSubPanel::SetCount(int countStars) {
    for (std::size_t i = 0; i < allStarsList.size(); ++i)
        allStarsList[i]->sprite = int(i) < countStars ? sprStarActive : sprStarNotActive;
}

}
