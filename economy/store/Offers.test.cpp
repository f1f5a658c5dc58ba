#include "app/TestGame.h"
#include "economy/SagaController.h"
#include "economy/store/BankSettings.h"
#include "economy/store/OfferController.h"
#include "economy/store/OfferWindow.h"
#include "economy/Wallet.h"
#include "engine/console/Console.h"
#include "framework/core/CrashPolicy.h"
#include "framework/persistence/TestSaves.h"
#include "services/GameStart.h"
#include "ui/SystemWindow.h"
#include "ui/UiManager.h"
#include <gtest/gtest.h>

namespace Bramblewick::Offers {
namespace {

struct Online : ConnectionState {
    bool HasConnection() const override { return true; }
};

TEST(Offers, ComeWithTheSagaAndSellTheirLot) {
    Online online;
    TestGame game;
    game.core.Mock<ConnectionState>(online);
    game.core.CreateCore();
    auto& container = game.core.DiContainer();
    game.world.scenes.Load("Match");
    game.Run(2);
    container.Resolve<GameStart::Purchases>().LoadPurchases();
    auto& offers = container.Resolve<OfferInfo>();
    auto& saga = static_cast<Saga::SagaController&>(container.Resolve<SagaModificator>());
    auto& wallet = container.Resolve<Wallet>();
    auto level = container.Resolve<OffersSettings>().UnlockLevel;
    int updates = 0;
    offers.OnOfferUpdated.Add(&game.core, [&] { ++updates; });

    saga.GoToLevel(level - 1);
    EXPECT_FALSE(offers.HasOffer());
    saga.GoToLevel(level);
    saga.GoToLevel(level + 1);
    EXPECT_TRUE(offers.HasOffer());
    EXPECT_EQ(updates, 1);

    int before = wallet.Diamonds();
    auto tap = [&](Engine::SceneObject* button) {
        ASSERT_TRUE(button);
        button->GetComponentInChildren<Engine::Button>()->onClick();
    };
    auto open = [&] {
        offers.ShowOffer({});
        auto* window = game.world.scenes.FindComponent<OfferWindow>();
        for (int i = 0; i < 200 && !(window && window->IsActive() && !window->IsBusy()); ++i) {
            game.world.Step(1 / 60.0);
            window = game.world.scenes.FindComponent<OfferWindow>();
        }
        return window;
    };
    for (bool wanted : {false, true, true}) {  // an offer can be taken again
        auto* window = open();
        auto* lot = game.world.scenes.FindComponent<OfferLot>();
        ASSERT_TRUE(lot);
        tap(&lot->object());  // was meant for what stood there before
        game.Run(1);
        EXPECT_FALSE(game.world.scenes.Find("/DeviceDialog"));
        tap(&lot->object());
        game.Run(40);  // he takes his time
        tap(game.world.scenes.Find(wanted ? "/DeviceDialog/Panel/Positive" : "/DeviceDialog/Panel/Negative"));
        game.Run(8);
        if (!wanted) {
            game.world.scenes.FindComponent<SystemWindow>()->Submit();  // says that nothing was bought
            game.Run(3);
            window->Cancel();
            game.Run(3);
        }
        EXPECT_FALSE(container.Resolve<UiManager>().HasActiveDialogs());
    }
    EXPECT_EQ(wallet.Diamonds(), before + 2 * 2600);

    Engine::Console::Of(game.core).Run("Shop sell 40");
    open();
    game.Run(1);
    tap(&game.world.scenes.FindComponent<OfferLot>()->object());
    game.Run(45);
    EXPECT_EQ(wallet.Diamonds(), before + 3 * 2600);
    game.world.scenes.FindComponent<SystemWindow>()->Submit();  // "the shop takes its time"
    game.Run(3);
    EXPECT_FALSE(container.Resolve<UiManager>().HasActiveDialogs()) << "who has bought it isn't asked again";

    saga.GoToLevel(saga.MaxProceedLevel());
    EXPECT_FALSE(offers.HasOffer()) << "endless lives are sold to who has no level left";
}

TEST(Offers, LetThePlayerSeeHisFarmFirstAndFindThemHimself) {
    struct : Engine::Object, SagaInfo {
        int ProceedLevel() const override { return 1; }  // the calendar's: it would come before
    } beginner;
    Lodestar::TestFolder saves;
    for (auto [isUnlocked, findsIt] : {std::pair{false, false}, {true, false}, {true, true}}) {
        TestGame game({.dataFolder = saves.path});
        game.core.Mock<SagaInfo>(beginner);
        game.core.CreateCore();
        auto& container = game.core.DiContainer();
        game.world.scenes.Load("Farm");
        game.Run(1.5);
        EXPECT_FALSE(container.Resolve<UiManager>().HasActiveDialogs());
        if (findsIt) {
            game.world.scenes.FindComponent<OfferButton>()->GetComponentInChildren<Engine::Button>()->onClick();
            game.Run(1);
            game.world.scenes.FindComponent<OfferWindow>()->Cancel();
        }
        game.Run(2);
        EXPECT_EQ(container.Resolve<UiManager>().HasActiveDialogs(), isUnlocked && !findsIt);
        static_cast<Saga::SagaController&>(container.Resolve<SagaModificator>())
            .GoToLevel(container.Resolve<OffersSettings>().UnlockLevel);
        container.Resolve<Lodestar::LocalStorage>().Save(true);
    }
}

// The window says so.
TEST(Offers, HoldTwiceOfAllThatTheBankSellsForTheirPrice) {
    TestGame game;
    game.core.CreateCore();
    auto& bank = game.core.DiContainer().Resolve<Bank::BankSettings>();
    auto& offers = game.core.DiContainer().Resolve<OffersSettings>().offers;
    for (auto& offer : offers) {
        auto& lot = *bank.AnyLot(offer.key);
        EXPECT_FALSE(lot.isVisibleInShop);
        int compared = 0;
        for (auto* other : bank.StaticLots()) {
            if (!other->isVisibleInShop || other->defaultPrice != lot.defaultPrice)
                continue;
            ++compared;
            EXPECT_GE(lot.realCoins, 2 * other->realCoins);
            for (auto& item : other->additionalItems) {
                auto same = std::ranges::find(lot.additionalItems, item.Type, &RewardItem::Type);
                ASSERT_NE(same, lot.additionalItems.end()) << Engine::ToText(item.Type);
                EXPECT_GE(same->Count, 2 * item.Count) << Engine::ToText(item.Type);
            }
        }
        EXPECT_GT(compared, 0);
    }
    EXPECT_EQ(std::ranges::count(offers, Bank::BankKey::PremiumCoin_1, &OffersSettings::Offer::key), 1)
        << "runs in players' saves";
}

}
}
