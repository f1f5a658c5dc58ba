#pragma once
#include "economy/BankHandlers.h"
#include "economy/store/BankItem.h"
#include "economy/store/BankLotChoice.h"
#include "economy/store/Purchase.h"
#include "engine/anim/Animator.h"
#include "ui/WindowBehaviour.h"

namespace Bramblewick {

namespace Audio {
class AudioManager;
}
class ItemGraphicsSettings;
class PlacementIntegrator;
struct Wallet;

// The bank: at first small, with four lots that suit what the player wants to pay; then with all of them.
class BankWindow : public WindowBehaviour {
public:
    using BankKey = Bank::BankKey;
    struct Data {
        std::map<BankKey, Common::ProductInfo> prices;  // what can be bought
        int currentPrice = 0;                           // that the player wants to pay; 0: none in particular
        int userCoinsCount = 0;                         // his diamonds
        std::string storeName;                          // so that nobody takes the test shop for a real one
        Callback<BankKey, const Callback<bool>&> onBankItemClicked;  // and whom to tell how it has ended
        Callback<bool> onComplete;  // the window has closed; whether there are enough for that price now
    };
    void Initialize(const std::any& data) override;
    void Show() override;
    void Closed() override;
    std::any ExampleData() const override;

    COMPONENT(BankWindow, WindowBehaviour)
    REFLECT(exitButton, showBankButton, scrollRect, miniBankObject, mainLotsObject, oneTimeOffers, timeLimitedOffers,
        premiumLotItems, mainLotItems, miniBankMainLotItems, storeName, timeDeferredPanel, timeShowAnimPanel,
        timeHideAnimPanel)

private:
    using Views = std::vector<Link<BankItem>>;

    void NameLotsWithoutCard() const;
    void ShowMiniBank();
    void ShowFullBank();
    void ShowGroup(Views& views, const Bank::LotList& lots);
    void ShowLot(BankItem& view, const Bank::BankSettings::Item& lot);
    Bank::LotList Available(const std::vector<Bank::BankSettings::Item>& lots) const;
    int MissingDiamonds() const;
    void OnLotClicked(BankKey key);
    void OnPurchaseEnded(BankKey key, bool bought);

    void PlayItems(const char* state, float duration, std::function<void()> onEnd);
    Engine::Routine PlayItemsInTurn(std::string state, float duration, std::function<void()> onEnd);
    void HideItems(std::function<void()> onEnd);

    Engine::Dependency<Bank::BankSettings> bankSettings{this};
    Engine::Dependency<ItemGraphicsSettings> itemGraphics{this};
    Engine::Dependency<Audio::AudioManager> audioManager{this};
    Engine::Dependency<PlacementIntegrator> placements{this};
    Engine::Dependency<Wallet> wallet{this};

    Engine::Link<Engine::Button> exitButton{this}, showBankButton{this};
    Engine::Link<Engine::ScrollView> scrollRect{this};
    Engine::Link<Engine::SceneObject> miniBankObject{this}, mainLotsObject{this};  // the coin lots of each
    Views oneTimeOffers, timeLimitedOffers, premiumLotItems;                       // in both
    Views mainLotItems, miniBankMainLotItems;
    Engine::Link<Engine::Text> storeName{this};
    float timeDeferredPanel = 0.05f;  // seconds from one item's motion to the next one's
    float timeShowAnimPanel = 0.3f, timeHideAnimPanel = 0.15f;

    Data info;
    std::vector<Engine::Ptr<Engine::Animator>> animatorsBankItem;  // of what is shown, in order
    bool isShowedMiniBank = true, isMoving = false, isLeaving = false;
    Engine::RoutineHandle motion;
};

}
