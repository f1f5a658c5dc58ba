#include "economy/store/BankController.h"
#include "economy/store/BankWindow.h"
#include "economy/store/ProductSettings.h"
#include "economy/Wallet.h"
#include "framework/core/CrashPolicy.h"
#include "framework/core/Log.h"
#include "framework/link/Time.h"
#include "services/Analytics.h"
#include "services/EventReporter.h"
#include "services/sdk/PlatformDialog.h"
#include "text/Strings.h"
#include "ui/SystemWindow.h"
#include "ui/UiManager.h"

namespace Bramblewick::Bank {

using Common::ProductInfo;
using Common::PurchaseInfo;

void BankController::OnInjected() {
    DataController::OnInjected();
    purchase->onPurchaseComplete.Add(this, [this](PurchaseInfo& info) { OnPurchaseComplete(info); });
    purchase->onRestoreComplete.Add(this, [this](const Common::RestoreInfo& info) { OnRestoreComplete(info); });
    purchase->onProductInformationReady.Add(this, [this] { ReadPrices(); });
    // The store never tells again of what was given: it must not go with the save that it was given to.
    CarryOver([this](auto& kept, auto& gone) {
        return kept.TakeOver(gone, [this](BankKey key) { return IsSoldOnce(key); });
    });
    storage->beforeLocalData.Add(this, [this](auto&) { GiveOwed(); });
    core->onStartComplete.Add(this, [this] { GiveOwed(); });
}

// ---- lots and prices ----

std::vector<const BankSettings::Item*> BankController::Lots() const {
    auto lots = bankSettings->StaticLots();
    for (auto& lot : bankSettings->oneTimeOffers)
        if (!Data() || !Data()->WasBought(lot.key))
            lots.push_back(&lot);
    return lots;
}

const BankSettings::Item* BankController::FindLot(std::optional<BankKey> key) const {
    if (!key)
        return nullptr;
    auto lots = Lots();
    auto found = std::ranges::find(lots, *key, &BankSettings::Item::key);
    return found == lots.end() ? nullptr : *found;
}

void BankController::ReadPrices() {
    auto infos = purchase->GetProductsInfo();
    if (!infos.empty())
        actualPrices.clear();
    for (auto& info : infos) {
        if (auto key = products->GetBankKeyByProductId(info.ProductId))
            actualPrices[*key] = info;
        else
            Log::Error("There is no bankSettings for productId " + info.ProductId);
    }
}

std::map<BankKey, ProductInfo> BankController::GetPrices() const {
    std::map<BankKey, ProductInfo> prices;
    for (auto* lot : Lots()) {
        auto told = actualPrices.find(lot->key);
        auto info = told == actualPrices.end() ? ProductInfo{} : told->second;
        if (info.PriceString.empty())
            info.PriceString = Strings::Of(world()).Euros(lot->defaultPrice);
        prices.emplace(lot->key, info);
    }
    return prices;
}

std::optional<std::string> BankController::GetPrice(BankKey key) const {
    auto prices = GetPrices();
    auto found = prices.find(key);
    return found == prices.end() ? std::nullopt : std::optional(found->second.PriceString);
}

// ---- the window ----

void BankController::ShowMiniBankWindow(int price, Callback<bool> onComplete) {
    BankWindow::Data data;
    data.prices = GetPrices();
    data.currentPrice = price;
    data.userCoinsCount = wallet->Diamonds();
    data.storeName = purchase->StoreName();
    data.onBankItemClicked = {this, [this](BankKey key, const Callback<bool>& done) { BuyAndWait(key, done); }};
    data.onComplete = std::move(onComplete);
    uiManager->ShowDialogWindow("BankWindow", {.Data = std::move(data)}, TargetDialog::CURRENT);
}

void BankController::BuyAndWait(BankKey key, Callback<bool> done) {
    if (!network->HasConnection())
        return uiManager->ShowDialogWindow("NoInternetWindow", {}, TargetDialog::CURRENT);
    Callback<Callback<>> work{this, [this, key, done](const Callback<>& endWaiting) {
                                  RequestToBuy(key, {this, [endWaiting, done](bool succeed) {
                                                         endWaiting();
                                                         done(succeed);
                                                     }});
                              }};
    uiManager->ShowDialogWindow("WaitingWindow", {.Data = std::move(work)}, TargetDialog::CURRENT);
}

// ---- buying ----

void BankController::RequestToBuy(BankKey key, Callback<bool> onComplete) {
    auto productId = products->GetProductIdByBankKey(key);
    awaitedProduct = productId;
    awaited = std::move(onComplete);
    StopRoutine(patience);
    patience = StartRoutine(LosePatience());
    purchase->Buy(productId);
    Report(key, "", AnalyticsWords::StartAction, {});
}

// A store may answer late or never. The player goes on, and gets what he has paid for whenever it is confirmed.
Engine::Routine BankController::LosePatience() {
    constexpr int seconds = 30;
    for (int waited = 0; waited < seconds; ++waited) {
        co_await Engine::RealSeconds{1};
        if (question && question->IsShown())
            waited = 0;  // the player hasn't decided yet
    }
    if (awaitedProduct)
        EndInVain(*awaitedProduct, "purchase_late");
}

void BankController::OnPurchaseComplete(PurchaseInfo& info) {
    auto key = products->GetBankKeyByProductId(info.ProductId);
    Report(key, info.Succeed ? AnalyticsWords::CompleteResult : AnalyticsWords::FailResult, AnalyticsWords::EndAction,
        info.ProductId);
    if (!info.Succeed)
        return EndInVain(info.ProductId, info.Canceled ? "purchase_canceled" : "purchase_failed");
    isActive = true;
    if (auto* lot = FindLot(key))
        Give(*lot, info);
    else {
        info.Succeed = false;
        Log::Warning("Item with productId {0} was not found in bank settings!", info.ProductId);
    }
    TakeAwaited(info.ProductId)(info.Succeed);
}

// Diamonds, items and register go to the disk in one write, together with the note that this purchase was
// given.
void BankController::Give(const BankSettings::Item& lot, PurchaseInfo& info) {
    eventReporter->LogEvent(GameEvent::IAPEvent, Bramblewick::Common::IAPEventInfo{info.ProductId});
    int before = wallet->Diamonds();
    wallet->AddCoins(lot.realCoins, Locations::Bank, info.ProductId, false);  // they fly to their counter first
    info.Given = true;
    rewards->EnrollRewards(lot.additionalItems, Locations::Bank, true);
    Register(lot);
    OnLotGiven(lot.key);
    Data()->purchases.back().Diamonds = wallet->Diamonds() - before;
    Save();
    storage->Save(true);
}

void BankController::Register(const BankSettings::Item& lot) {
    auto before = MyActivity();
    Data()->RegisterPurchase(lot.key, time->Timestamp(), lot.size);
    Save();
    if (auto now = MyActivity(); now != before)
        OnActivityChanged(before, now);
}

// ---- two saves of one player ----

bool BankController::IsSoldOnce(BankKey key) const {
    auto once = products->GetNonConsumable();
    return std::ranges::find(once, products->GetProductIdByBankKey(key)) != once.end();
}

void BankController::PutRight(BankControllerState& state) {
    if (state.owed)
        for (auto& purchase : *state.owed)
            if (purchase.Diamonds)
                purchase.Diamonds = std::max(*purchase.Diamonds, 0);
}

void BankController::GiveOwed() {
    if (!Data()->owed)
        return;
    auto owed = *std::exchange(Data()->owed, std::nullopt);
    for (auto& purchase : owed) {
        auto* lot = bankSettings->AnyLot(purchase.Key);
        int diamonds = purchase.Diamonds.value_or(lot ? lot->realCoins : 0);
        wallet->AddCoins(diamonds, Locations::Bank, {}, true);
        if (lot)
            rewards->EnrollRewards(lot->additionalItems, Locations::Bank, true);
        OnLotBroughtBack(purchase.Key, diamonds);
    }
    Save();
    storage->Save(true);
}

// ---- whoever waits for a purchase ----

// A purchase of an earlier run may come while another one is awaited, and any answer may come twice: only the
// first one for what is awaited counts.
Callback<bool> BankController::TakeAwaited(const std::string& productId) {
    if (!awaitedProduct || (*awaitedProduct != productId && !productId.empty()))
        return {};
    awaitedProduct.reset();
    return awaited.Take();
}

// The player is told why nothing came of it; whoever waits goes on after that. The message must not wait itself: the
// window below it has no way out.
void BankController::EndInVain(const std::string& productId, const std::string& message) {
    auto done = TakeAwaited(productId);
    if (!done)
        return;
    Callback<> end{this, [done] { done(false); }};  // as it goes: the wait below would come back for a moment
    uiManager->ShowSystemWindow(
        {.Data = SystemWindow::Data{.type = message}, .OnSubmitCallback = end, .OnCancelCallback = end},
        uiManager->CanCoverWindow() ? TargetDialog::CURRENT : TargetDialog::ABOVE);
}

void BankController::OnRestoreComplete(const Common::RestoreInfo& info) {
    std::string result = !info.Succeed ? "_failed" : info.ProductsCount ? "_succeeded" : "_empty";
    uiManager->ShowSystemWindow(
        {.Data = SystemWindow::Data{.type = "purchases_restore" + result}}, TargetDialog::ABOVE);
}

void BankController::Report(std::optional<BankKey> key, const std::string& name, const std::string& action,
    const std::string& productId) const {
    auto price = key ? actualPrices.find(*key) : actualPrices.end();
    if (price == actualPrices.end())
        return;
    AnalyticsParameters parameters;
    if (!productId.empty())
        parameters = ProductId{productId};
    analytics->LogEvent(
        AnalyticsWords::IAPCategory, "", name, action, std::int64_t(std::nearbyint(price->second.Price)), parameters);
}

}
