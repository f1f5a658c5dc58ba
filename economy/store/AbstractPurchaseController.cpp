#include "economy/store/AbstractPurchaseController.h"
#include "economy/store/ProductSettings.h"
#include "engine/scene/SceneManager.h"
#include "framework/core/Log.h"
#include "services/sdk/AskLibrary.h"
#include "services/sdk/EngineMessageHandler.h"
#include "services/sdk/publisherPurchase.h"
#include "services/sdk/PublisherSdkController.h"

namespace Bramblewick::Publisher {

using Common::PurchaseInfo;
using PublisherSdk::AskLibrary;

bool PurchasesState::TakeOver(const PurchasesState& other) {
    auto before = given.size();
    for (auto& id : other.given)
        if (std::ranges::find(given, id) == given.end())
            given.push_back(id);
    return given.size() > before;
}

void AbstractPurchaseController::OnInjected() {
    DataController::OnInjected();
    CarryOver([](auto& kept, auto& gone) { return kept.TakeOver(gone); });
    core->onStop.Add(this, [this] {
        if (messages)
            messages->DestroyNow();
    });
}

void AbstractPurchaseController::LoadPurchases() {
    if (messages)
        return;
    messages = world().scenes.Create("EngineMessageHandler");
    messages->dontDestroyOnLoad = true;
    messages->AddComponent<PublisherSdk::EngineMessageHandler>();
    AskLibrary([this] { InitializePurchaseService(); });
}

// ---- ids ----

std::string AbstractPurchaseController::Prefix() const { return settings->applicationId + "."; }

std::string AbstractPurchaseController::GetShortProductId(const std::string& longId) const {
    return longId.starts_with(Prefix()) ? longId.substr(Prefix().size()) : longId;
}

std::vector<std::string> AbstractPurchaseController::LongIds() const {
    std::vector<std::string> ids;
    for (auto& id : products->GetProductIdList())
        ids.push_back(GetLongProductId(id));
    return ids;
}

// ---- buying ----

void AbstractPurchaseController::Buy(const std::string& productId) {
    bool started = AskLibrary([&] { return Start(productId); });
    if (!started)
        Fail(productId);
}

bool AbstractPurchaseController::CanStartPurchase(const std::string& longId) const {
    return store->canStartPurchase(longId);
}

bool AbstractPurchaseController::Start(const std::string& productId) {
    auto id = GetLongProductId(productId);
    if (WasGiven(productId) && !Finish(productId))
        return false;  // the last one still stands in the way
    if (!WasGiven(productId) && store->isPurchaseActive(id)) {
        OnSucceeded(id);  // paid before, but nobody heard of it: the player isn't to pay again
        return true;
    }
    if (!CanStartPurchase(id))
        return false;
    StartPurchase(id);
    return true;
}

void AbstractPurchaseController::Fail(const std::string& productId, bool canceled) {
    PurchaseInfo info{.Canceled = canceled, .ProductId = productId, .LongProductId = GetLongProductId(productId)};
    onPurchaseComplete(info);
}

void AbstractPurchaseController::OnFailed(const std::string& longId, bool canceled) {
    Log::Info("notification_purchase_failed" + longId);
    Fail(GetShortProductId(longId), canceled);
}

void AbstractPurchaseController::OnSucceeded(const std::string& longId, const std::string& transactionId) {
    Log::Info("notification_purchase_succeeded" + longId);
    auto productId = GetShortProductId(longId);
    if (!Data() || storage->IsFrozen())
        return;  // nothing can be kept now: the store tells it again at the next start
    if (!AskLibrary([&] { return store->isPurchaseActive(longId); }))
        return Log::Warning("The store knows of no such purchase: {0}", longId);
    if (!WasGiven(productId))
        Give(productId, transactionId);
    if (WasGiven(productId))
        AskLibrary([&] { return Finish(productId); });
}

// True once the store has forgotten the purchase, too: then the next one is a new one.
bool AbstractPurchaseController::Finish(const std::string& productId) {
    if (!IsOnDisk())
        return false;
    auto id = GetLongProductId(productId);
    store->finishPurchase(id);
    if (store->isPurchaseActive(id))
        return false;
    Forget(productId);
    return IsOnDisk();
}

// That it was given goes to the disk in one write with what was given.
void AbstractPurchaseController::Give(const std::string& productId, const std::string& transactionId) {
    Data()->given.push_back(productId);
    Save();
    PurchaseInfo info{.Succeed = true,
        .ProductId = productId,
        .LongProductId = GetLongProductId(productId),
        .TransactionId = transactionId};
    Guard(world(), "onPurchaseComplete", [&] { onPurchaseComplete(info); });
    if (!info.Given)
        Forget(productId);
}

bool AbstractPurchaseController::WasGiven(const std::string& productId) const {
    return Data() && std::ranges::find(Data()->given, productId) != Data()->given.end();
}

void AbstractPurchaseController::Forget(const std::string& productId) {
    std::erase(Data()->given, productId);
    Save();
}

bool AbstractPurchaseController::IsOnDisk() {
    bool written = false;
    auto subscription = disk->OnSave.Add(this, [&] { written = true; });
    storage->Save(true);
    disk->OnSave.Remove(subscription);
    return written;
}

}
