#include "match3/boosters/SelectAnimalBoosterWindow.h"
#include "engine/scene/SceneManager.h"
#include "match3/boosters/AnimalBoosterSettings.h"
#include "match3/boosters/DiamondsPanel.h"

namespace Bramblewick::Match3 {

using namespace Engine;

void SelectAnimalBoosterWindow::Initialize(const std::any& data) {
    WindowBehaviour::Initialize(data);
    auto* given = std::any_cast<Data>(&data);
    if (!given)
        return Corrupted();
    info = *given;
    paid.reset();
    std::ranges::stable_sort(info.BoosterList, {}, [this](const AnimalBoosterData& booster) {
        return std::ranges::find(settings->AnimalOrder, booster.Archetype) - settings->AnimalOrder.begin();
    });
}

void SelectAnimalBoosterWindow::Show() {
    asked = false;
    for (auto& [kind, item] : elements)
        if (item)
            item->object().Destroy();
    elements.clear();
    WindowBehaviour::Show();
    auto* card = world().scenes.FindTemplate(element);
    for (auto& booster : info.BoosterList) {
        auto index = std::to_string(elements.size());
        auto* item = Instantiate<SelectAnimalBoosterItem>(
            card, content.get(), "SelectAnimalBooster" + ToText(booster.Archetype));
        item->Initialize({.booster = booster,
            .onTap = [this, booster](AnimalItemState state) { OnTap(booster, state); },
            .getSelectedBooster = [this] { return info.SelectedAnimalBooster; },
            .tutorialFrameName = "tutorial_animal_booster_" + index,
            .tutorialButtonName = "tutorial_animal_booster_button_" + index});
        elements.emplace_back(booster.Archetype, item);
    }
}

void SelectAnimalBoosterWindow::Showed() {
    SellingWindow::Showed();
    ShowPayment();
}

void SelectAnimalBoosterWindow::UpdateMe() {
    if (!IsBusy())
        for (auto& [kind, item] : elements)
            item->UpdateState();
}

SelectAnimalBoosterItem* SelectAnimalBoosterWindow::GetItem(AnimalArchetype kind) const {
    auto found = std::ranges::find(elements, kind, [](auto& element) { return element.first; });
    return found == elements.end() ? nullptr : found->second.get();
}

void SelectAnimalBoosterWindow::OnTap(const AnimalBoosterData& booster, AnimalItemState state) {
    switch (state) {
    case AnimalItemState::Locked: return;
    case AnimalItemState::Selected: return Select(BoosterType::None);
    case AnimalItemState::Cooldown:
        if (TakesBuyers() && !std::exchange(asked, true))
            info.TryResetAnimalCooldown(booster.Archetype, {this, [this, kind = booster.Archetype] {
                                                                paid = kind;
                                                                ShowPayment();
                                                            }});
        return;
    default: return Select(booster.Type);
    }
}

void SelectAnimalBoosterWindow::Select(BoosterType type) {
    info.SelectAnimalBooster(type);
    Submit();
}

void SelectAnimalBoosterWindow::ShowPayment() {
    if (!paid || IsBusy())
        return;
    auto kind = *std::exchange(paid, {});
    if (!IsActive())
        return Select(ToBoosterType(kind));  // bought in the bank that covers it: nobody wants to see it again
    coinsPanel->Pay(1, GetItem(kind)->ButtonObject(), {this, [this, kind] { Select(ToBoosterType(kind)); }});
}

std::any SelectAnimalBoosterWindow::ExampleData() const {
    using enum AnimalArchetype;
    Data data;
    for (auto kind : {Sheep, Pig, Cow, Chicken, Horse})
        data.BoosterList.push_back({.Archetype = kind,
            .Type = ToBoosterType(kind),
            .Unlocked = kind != Horse && kind != Chicken,
            .IsFree = true});  // whoever looks at it owns none
    data.SelectedAnimalBooster = BoosterType::AnimalPig;
    return data;
}

}
