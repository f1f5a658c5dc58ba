#pragma once
#include "engine/ui/Widgets.h"
#include "farm/world/FarmViewHandlers.h"
#include "framework/core/BaseBehaviour.h"
#include "ui/elements/AttentionCatcher.h"
#include "ui/elements/CanvasGroupHandler.h"

namespace Bramblewick {
struct Wallet;
namespace Triggers {
class TriggerSystem;
}
}

namespace Bramblewick::Farm::UI {

struct AccessoryItem {
    std::string id;  // its key
    bool purchased = false;
    Engine::SpriteRef icon;
};

// One of the things to choose from.
class AccessoryPanelButton : public BaseBehaviour {
public:
    Engine::Color selectedColor{1, 210 / 255.0f, 75 / 255.0f, 1};
    void Init(const Object* receiver, std::function<void()> onClick, const Engine::SpriteRef& sprite);
    void ShowSelection(bool selected);
    void ShowAdditionalInfo(bool shown) { additionalInfo->alpha = shown ? 1.0f : 0.0f; }
    void ShowPrice(bool purchased, int price);
    COMPONENT(AccessoryPanelButton, BaseBehaviour)
    REFLECT(selectedColor)
private:
    Engine::Child<Engine::Button> button{this, "Button"};
    Engine::Child<Engine::Image> back{this, "Button"}, accessoryIcon{this, "AccessoryIcon"}, outline{this, "Outline"},
        selection{this, "Selection"};
    Engine::Child<Engine::CanvasGroup> additionalInfo{this, "Info"}, purchasedGroup{this, "Purchased"},
        nonPurchasedGroup{this, "NonPurchased"};
    Engine::Child<Engine::Text> priceText{this, "Price"};
};

// Dresses a grown animal. Each press tries a thing on; the first one that it keeps is a present, others cost diamonds.
class AccessoryPanel : public BaseBehaviour {
public:
    static constexpr std::size_t MaxAccessoryCount = 3;
    Engine::Event<> OnComplete;  // a choice is made and paid for

    void SetUserController(Wallet* wallet);
    void Generate(
        AnimalView& animal, std::vector<AccessoryItem> items, Callback<> onComplete, int cost, bool showAccessoryInfo);
    // A present comes by itself, where the player may still be tapping: touches count once it is plainly seen.
    void Show() {
        fade->ChangeRaycast(true);  // earlier ones end here
        fade->Show(IsFree() ? 1 : CanvasGroupHandler::DefaultTime);
    }
    void Hide();  // what was only tried on comes off
    void SelectAccessory(std::size_t index);
    bool IsVisible() const { return canvasGroup->alpha != 0; }
    bool IsFree() const { return !CanShowInfo(); }
    bool CanShowInfo() const { return canShowInfo; }
    int AccessoryPrice() const { return accessoryPrice; }
    AttentionCatcher* SubmitButton() const { return submitButton.get(); }

    COMPONENT(AccessoryPanel, BaseBehaviour)
    REFLECT(accessoryButtons, freeChoiceText, confirmText, costText, balanceText)
protected:
    void OnAwake() override;

private:
    void Confirm();
    bool MustBePaid() const;  // what is chosen
    void Complete(AnimalController& owner, const std::string& id, bool isPresent);

    std::vector<Engine::Link<AccessoryPanelButton>> accessoryButtons;
    Engine::Link<Engine::Text> freeChoiceText{this};
    Engine::Link<Engine::Text> confirmText{this}, costText{this};  // on the button: one or the other
    Engine::Link<Engine::Text> balanceText{this};                  // of diamonds
    Engine::Self<Engine::CanvasGroup> canvasGroup{this};
    Engine::Self<CanvasGroupHandler> fade{this};
    Engine::Child<Engine::Button> confirmButton{this, "ConfirmAccessoryButton"};
    Engine::Child<AttentionCatcher> submitButton{this, "ConfirmAccessoryButton"};
    Dependency<Triggers::TriggerSystem> triggerSystem{this};
    Wallet* userController = nullptr;
    Engine::Ptr<AnimalView> animal;
    std::vector<AccessoryItem> accessories;
    std::size_t selectedAccessory = 0;
    bool canShowInfo = false;
    int accessoryPrice = 0;
};

}
