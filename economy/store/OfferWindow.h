#pragma once
#include "economy/store/BankItem.h"
#include "engine/ui/Widgets.h"
#include "framework/link/TimerManager.h"
#include "ui/SellingWindow.h"

namespace Bramblewick {

class ItemGraphicsSettings;

namespace Offers {

struct OfferInfo;

// A frame and a clock around what the offer itself brings along.
class OfferWindow : public SellingWindow {
public:
    struct Data {
        std::string content;  // a template
        std::shared_ptr<Lodestar::TimerData> TimerData;
    };
    void Initialize(const std::any& data) override;
    void UpdateMe() override;
    void Close(const Callback<>& onClose) override;
    std::any ExampleData() const override;

    COMPONENT(OfferWindow, SellingWindow)
    REFLECT(offerContainer, timerText)

private:
    Engine::Dependency<OfferInfo> offers{this};
    Engine::Link<Engine::SceneObject> offerContainer{this};
    Engine::Link<Engine::Text> timerText{this};
    Engine::Ptr<Engine::SceneObject> content;
    std::shared_ptr<Lodestar::TimerData> timer;
};

// Beside the BankItem of an offer's content: sells its lot, and closes the window when that has worked.
class OfferLot : public BaseBehaviour {
public:
    COMPONENT(OfferLot, BaseBehaviour)
protected:
    void OnStart() override;

private:
    void Buy(Bank::BankKey lot);

    Engine::Self<BankItem> view{this};
    Engine::Dependency<Bank::BankSettings> bankSettings{this};
    Engine::Dependency<Bank::BankPurchaseHandler> bank{this};
    Engine::Dependency<ItemGraphicsSettings> itemGraphics{this};
};

// On the home screen, as long as there is an offer.
class OfferButton : public BaseBehaviour {
public:
    COMPONENT(OfferButton, BaseBehaviour)
    REFLECT(root)
protected:
    void OnStart() override;

private:
    Engine::Dependency<OfferInfo> offers{this};
    Engine::Link<Engine::SceneObject> root{this};  // what is hidden: this component stands above it
};

}
}
