#include "economy/store/IosPurchaseController.h"
#include "economy/store/ProductSettings.h"
#include "framework/core/Log.h"
#include "services/sdk/AskLibrary.h"
#include "services/sdk/publisherPurchase.h"

namespace Bramblewick::Publisher {

using namespace PublisherSdk::publisherCommon;
using Common::ProductInfo;
using PublisherSdk::AskLibrary;

// ---- the library's texts ----

struct Product {
    std::string productID, priceString, currency;
    float price = 0;
    REFLECT(productID, priceString, currency, price)
};

struct PurchaseRecord {
    Product productInfo;
    bool success = false, canceled = false;
    std::string transactionId;
    REFLECT(productInfo, success, canceled, transactionId)
};

struct PurchaseMessage {
    PurchaseRecord PUBLISHER_PURCHASE_OBJECT_USER_INFO_KEY;
    REFLECT(PUBLISHER_PURCHASE_OBJECT_USER_INFO_KEY)
};

static std::optional<PurchaseRecord> GetPurchaseInfoFromJson(const std::string& json) {
    auto record = FromJson<PurchaseMessage>(json).PUBLISHER_PURCHASE_OBJECT_USER_INFO_KEY;
    if (!record.productInfo.productID.empty())
        return record;
    Log::Error("notification_purchase_succeeded: unable to retrieve product ID: ");
    return std::nullopt;
}

// ---- the start ----

void IosPurchaseController::InitializePurchaseService() {
    using Self = IosPurchaseController;
    Observe(NOTIFICATION_PURCHASE_PRODUCTINFORMATION, &Self::OnProductInformation);
    Observe(NOTIFICATION_PURCHASE_SUCCEEDED, &Self::OnPurchased);
    Observe(NOTIFICATION_PURCHASE_FAILED, &Self::OnRefused);
    Observe(NOTIFICATION_RESTORE_SUCCEEDED, &Self::OnRestored);
    Observe(NOTIFICATION_RESTORE_FAILED, &Self::OnRestoreFailed);
    store->startService();
    store->acquireProductInformationForProducts(LongIds());
    if (store->purchaseActivityInProgress())
        Restore();
}

void IosPurchaseController::OnProductInformation(const std::string& report) {
    auto told = Json::Parse(report);
    auto* failures = told.Find("PUBLISHER_ACQUIRE_PRODUCT_INFO_FAILURES_KEY");
    if (failures && !failures->items.empty())
        Log::Info("Unexpected failures acquiring product info for the following products: " + failures->Print());
    onProductInformationReady();
}

std::vector<ProductInfo> IosPurchaseController::GetProductsInfo() const {
    std::vector<ProductInfo> infos;
    for (auto& id : LongIds())
        AskLibrary([&] {
            PublisherSdk::OptionalText json;
            store->productInformation(id, json);
            if (!json || *json == "{}")
                return;
            auto product = FromJson<Product>(*json);
            infos.push_back(
                {GetShortProductId(product.productID), product.currency, product.price, product.priceString});
        });
    return infos;
}

// ---- buying ----

void IosPurchaseController::StartPurchase(const std::string& longId) { store->startPurchase(longId); }

void IosPurchaseController::OnPurchased(const std::string& json) {
    restoreCount += restoreInProgress;
    if (auto record = GetPurchaseInfoFromJson(json))
        OnSucceeded(record->productInfo.productID, record->transactionId);
}

void IosPurchaseController::OnRefused(const std::string& json) {
    if (auto record = GetPurchaseInfoFromJson(json))
        OnFailed(record->productInfo.productID, record->canceled);
}

// ---- restoring ----

void IosPurchaseController::Restore() {
    restoreCount = 0;
    restoreInProgress = true;
    bool isAsked = AskLibrary([this] {
        store->restorePurchases();
        return true;
    });
    if (!isAsked)
        EndRestore(false);
}

void IosPurchaseController::EndRestore(bool succeed) {
    if (std::exchange(restoreInProgress, false))
        onRestoreComplete({succeed, restoreCount});
}

}
