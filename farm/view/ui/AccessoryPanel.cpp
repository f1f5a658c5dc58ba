#include "farm/view/ui/AccessoryPanel.h"
#include "economy/Wallet.h"
#include "farm/objects/animals/AnimalGraphics.h"
#include "farm/objects/animals/AnimalView.h"
#include "triggers/TriggerSystem.h"

namespace Bramblewick::Farm::UI {

using namespace Engine;

void AccessoryPanelButton::Init(const Object* receiver, std::function<void()> onClick, const SpriteRef& sprite) {
    button->onClick.Clear();
    button->onClick.Add(receiver, std::move(onClick));
    accessoryIcon->sprite = sprite;
    accessoryIcon->SetEnabled(bool(sprite));
}

void AccessoryPanelButton::ShowSelection(bool selected) {
    selection->object().SetActive(selected);
    outline->object().SetActive(selected);
    back->color = selected ? selectedColor : Color{};
    Tween::KillAll(object());
    Tween::ScaleTo(object(), selected ? 0.93f : 1, 0.12f);
}

void AccessoryPanelButton::ShowPrice(bool purchased, int price) {
    purchasedGroup->alpha = purchased ? 1 : 0;
    nonPurchasedGroup->alpha = purchased ? 0 : 1;
    priceText->SetText(std::to_string(price));
}

void AccessoryPanel::OnAwake() {
    confirmButton->onClick.Add(this, [this] { Confirm(); });
}

void AccessoryPanel::SetUserController(Wallet* wallet) {
    userController = wallet;
    wallet->OnCoinsChanged.Add(this, [this](int balance) { balanceText->SetText(std::to_string(balance)); });
}

bool AccessoryPanel::MustBePaid() const {
    return !accessories[selectedAccessory].purchased && std::ranges::any_of(accessories, &AccessoryItem::purchased);
}

void AccessoryPanel::Generate(
    AnimalView& newAnimal, std::vector<AccessoryItem> items, Callback<> callback, int cost, bool showAccessoryInfo) {
    animal = &newAnimal;
    accessories = std::move(items);
    accessories.resize(std::min(accessories.size(), accessoryButtons.size()));
    accessoryPrice = cost;
    canShowInfo = showAccessoryInfo;
    OnComplete.Clear();
    OnComplete.Add(this, std::move(callback));
    for (std::size_t i = 0; i < accessoryButtons.size(); ++i) {
        auto& button = *accessoryButtons[i];
        button.object().SetActive(i < accessories.size());
        if (i >= accessories.size())
            continue;
        button.Init(this, [this, i] { SelectAccessory(i); }, accessories[i].icon);
        button.ShowPrice(accessories[i].purchased, cost);
        button.ShowAdditionalInfo(canShowInfo);
        button.ShowSelection(false);
    }
    freeChoiceText->object().parent()->SetActive(IsFree());
    balanceText->object().parent()->SetActive(!IsFree());
    balanceText->SetText(std::to_string(userController->Diamonds()));
    auto worn = std::ranges::find(accessories, animal->Controller()->Info().Accessory, &AccessoryItem::id);
    selectedAccessory = 0;
    if (!accessories.empty())
        SelectAccessory(worn == accessories.end() ? 0 : std::size_t(worn - accessories.begin()));
}

void AccessoryPanel::SelectAccessory(std::size_t index) {
    if (index >= accessories.size() || !animal)
        return;
    accessoryButtons[selectedAccessory]->ShowSelection(false);
    selectedAccessory = index;
    accessoryButtons[index]->ShowSelection(true);
    animal->Graphics()->SetAccessory(accessories[index].id);
    confirmText->object().SetActive(!MustBePaid());
    costText->object().parent()->SetActive(MustBePaid());
    costText->SetText(std::to_string(accessoryPrice));
}

void AccessoryPanel::Confirm() {
    if (accessories.empty() || !animal)
        return;
    auto& chosen = accessories[selectedAccessory];
    if (!MustBePaid())
        return Complete(*animal->Controller(), chosen.id, !chosen.purchased);
    // With too few diamonds the bank comes first. What is paid for then is given, whatever has happened meanwhile.
    Ptr<AnimalController> owner = animal->Controller();
    userController->SpendDiamonds(accessoryPrice, "farm",
        {this,
            [this, owner, id = chosen.id](bool paid) {
                if (paid && owner)
                    Complete(*owner, id, false);
            }},
        true);
}

void AccessoryPanel::Complete(AnimalController& owner, const std::string& id, bool isPresent) {
    owner.SetAccessory(id);
    if (!animal || animal->Controller() != &owner)
        return;
    if (isPresent)
        animal->StartHappiness();
    OnComplete();
    triggerSystem->NotifyEventHappened(Triggers::TriggerEvents::accessory_panel_hidden);
}

void AccessoryPanel::Hide() {
    fade->Hide();
    if (animal && animal->Graphics())
        animal->Graphics()->SetAccessory(animal->Controller()->Info().Accessory);
    animal = nullptr;
}

}
