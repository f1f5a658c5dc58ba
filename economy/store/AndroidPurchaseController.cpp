#include "economy/store/AndroidPurchaseController.h"
#include "economy/store/ProductSettings.h"
#include "engine/scene/SceneManager.h"
#include "framework/core/Log.h"
#include "services/sdk/AskLibrary.h"
#include "services/sdk/EngineMessageHandler.h"
#include "services/sdk/publisherPurchase.h"
#include "services/sdk/PublisherSdkController.h"

namespace Bramblewick::Publisher {

using namespace PublisherSdk::publisherCommon;
using Common::ProductInfo;
using Common::PurchaseInfo;

// ---- the start ----

void AndroidPurchaseController::OnInjected() {
    DataController::OnInjected();
    core->onStop.Add(this, [this] {
        if (messages)
            messages->DestroyNow();
    });
}

void AndroidPurchaseController::Observe(
    const char* notification, void (AndroidPurchaseController::*handle)(const std::string& arg)) {
    center->AddObserver(this, notification, [this, handle](const std::string& arg) { (this->*handle)(arg); });
}

void AndroidPurchaseController::LoadPurchases() {
    if (messages)
        return;
    messages = world().scenes.Create("EngineMessageHandler");
    messages->dontDestroyOnLoad = true;
    messages->AddComponent<PublisherSdk::EngineMessageHandler>();

    using Self = AndroidPurchaseController;
    AskLibrary([this] {
        Observe(NOTIFICATION_BILLING_INITIALIZE_SUCCEEDED, &Self::OnBillingStarted);
        Observe(NOTIFICATION_BILLING_INITIALIZE_FAILED, &Self::OnBillingFailed);
        Observe(NOTIFICATION_PURCHASE_CONSUMPTION_SUCCEEDED, &Self::Ignore);
        Observe(NOTIFICATION_PURCHASE_CONSUMPTION_FAILED, &Self::Ignore);
        Observe(NOTIFICATION_PURCHASE_ASKUSER, &Self::OnAskUser);
        Observe(NOTIFICATION_RESTORE_COMPLETED, &Self::Ignore);
        Observe(NOTIFICATION_PURCHASE_PRODUCTINFORMATION, &Self::OnProductInformation);
        Observe(NOTIFICATION_PURCHASE_SUCCEEDED, &Self::OnSucceeded);
        Observe(NOTIFICATION_PURCHASE_FAILED, &Self::OnFailed);
        Observe(NOTIFICATION_RESTORE_FAILED, &Self::OnRestoreFailed);
        Observe(NOTIFICATION_RESTORE_SUCCEEDED, &Self::OnSucceeded);
        androidStore->setupService();
        return androidStore->startUsingService();
    });
}

void AndroidPurchaseController::OnBillingStarted(const std::string&) {
    isBillingAvailable = true;
    std::vector<std::string> consumable;
    for (auto& id : products->GetConsumable())
        consumable.push_back(GetLongProductId(id));
    androidStore->defineConsumableSKUs(consumable);
    store->acquireProductInformationForProducts(LongIds());
}

void AndroidPurchaseController::OnProductInformation(const std::string&) {
    androidStore->restorePurchase(LongIds());
    onProductInformationReady();
}

std::vector<ProductInfo> AndroidPurchaseController::GetProductsInfo() const {
    std::vector<ProductInfo> infos;
    if (!isBillingAvailable)
        return infos;
    for (auto& id : products->GetProductIdList())
        AskLibrary([&] {
            auto told = androidStore->productInformation(GetLongProductId(id));
            if (told)
                infos.push_back({id, (*told)["currency"], 0, (*told)["price"]});
        });
    return infos;
}

std::string AndroidPurchaseController::StoreName() const {
    return AskLibrary([this] { return androidStore->getAppstoreName().value_or(""); });
}

// ---- ids ----

std::string AndroidPurchaseController::Prefix() const { return settings->applicationId + "."; }

std::string AndroidPurchaseController::GetShortProductId(const std::string& longId) const {
    return longId.starts_with(Prefix()) ? longId.substr(Prefix().size()) : longId;
}

std::vector<std::string> AndroidPurchaseController::LongIds() const {
    std::vector<std::string> ids;
    for (auto& id : products->GetProductIdList())
        ids.push_back(GetLongProductId(id));
    return ids;
}

// ---- buying ----

void AndroidPurchaseController::Buy(const std::string& productId) {
    bool started = AskLibrary([&] { return Start(productId); });
    if (!started)
        Fail(productId);
}

bool AndroidPurchaseController::Start(const std::string& productId) {
    auto id = GetLongProductId(productId);
    if (WasGiven(productId) && !Finish(productId))
        return false;  // the last one still stands in the way
    if (!WasGiven(productId) && store->isPurchaseActive(id)) {
        OnSucceeded(id);  // paid before, but nobody heard of it: the player isn't to pay again
        return true;
    }
    if (!store->canStartPurchase(id))
        return false;
    androidStore->beginPurchase(id);
    return true;
}

void AndroidPurchaseController::OnAskUser(const std::string& id) { androidStore->completePurchase(id); }

void AndroidPurchaseController::Fail(const std::string& productId) {
    PurchaseInfo info;
    info.ProductId = productId;
    onPurchaseComplete(info);
}

void AndroidPurchaseController::OnFailed(const std::string& longId) {
    Log::Info("notification_purchase_failed" + longId);
    Fail(GetShortProductId(longId));
}

void AndroidPurchaseController::OnSucceeded(const std::string& longId) {
    Log::Info("notification_purchase_succeeded" + longId);
    auto productId = GetShortProductId(longId);
    if (!Data() || storage->IsFrozen())
        return;  // nothing can be kept now: the store tells it again at the next start
    if (!AskLibrary([&] { return store->isPurchaseActive(longId); }))
        return Log::Warning("The store knows of no such purchase: {0}", longId);
    if (!WasGiven(productId))
        Give(productId);
    if (WasGiven(productId))
        AskLibrary([&] { return Finish(productId); });
}

// True once the store has forgotten the purchase, too: then the next one is a new one.
bool AndroidPurchaseController::Finish(const std::string& productId) {
    if (!IsOnDisk())
        return false;
    auto id = GetLongProductId(productId);
    androidStore->finishPurchase(id);
    if (store->isPurchaseActive(id))
        return false;
    Forget(productId);
    return IsOnDisk();
}

// That it was given goes to the disk in one write with what was given.
void AndroidPurchaseController::Give(const std::string& productId) {
    Data()->given.push_back(productId);
    Save();
    PurchaseInfo info{.Succeed = true, .ProductId = productId, .LongProductId = GetLongProductId(productId)};
    Guard(world(), "onPurchaseComplete", [&] { onPurchaseComplete(info); });
    if (!info.Given)
        Forget(productId);
}

bool AndroidPurchaseController::WasGiven(const std::string& productId) const {
    return Data() && std::ranges::find(Data()->given, productId) != Data()->given.end();
}

void AndroidPurchaseController::Forget(const std::string& productId) {
    std::erase(Data()->given, productId);
    Save();
}

bool AndroidPurchaseController::IsOnDisk() {
    bool written = false;
    auto subscription = disk->OnSave.Add(this, [&] { written = true; });
    storage->Save(true);
    disk->OnSave.Remove(subscription);
    return written;
}

// ---- restoring: what the store still holds it has told at the start ----

void AndroidPurchaseController::OnRestoreFailed(const std::string& longId) {
    Log::Info("notification_purchase_restored_failed" + longId);
}

void AndroidPurchaseController::Restore() { onRestoreComplete({true, int(products->GetNonConsumable().size())}); }

}
