#include "economy/store/AndroidPurchaseController.h"
#include "economy/store/ProductSettings.h"
#include "framework/core/Log.h"
#include "services/sdk/AskLibrary.h"
#include "services/sdk/publisherPurchase.h"

namespace Bramblewick::Publisher {

using namespace PublisherSdk::publisherCommon;
using Common::ProductInfo;
using PublisherSdk::AskLibrary;

void AndroidPurchaseController::InitializePurchaseService() {
    using Self = AndroidPurchaseController;
    Observe(NOTIFICATION_BILLING_INITIALIZE_SUCCEEDED, &Self::OnBillingStarted);
    Observe(NOTIFICATION_BILLING_INITIALIZE_FAILED, &Self::OnBillingFailed);
    Observe(NOTIFICATION_PURCHASE_CONSUMPTION_SUCCEEDED, &Self::Ignore);
    Observe(NOTIFICATION_PURCHASE_CONSUMPTION_FAILED, &Self::Ignore);
    Observe(NOTIFICATION_PURCHASE_ASKUSER, &Self::OnAskUser);
    Observe(NOTIFICATION_RESTORE_COMPLETED, &Self::Ignore);
    Observe(NOTIFICATION_PURCHASE_PRODUCTINFORMATION, &Self::OnProductInformation);
    Observe(NOTIFICATION_PURCHASE_SUCCEEDED, &Self::OnPurchased);
    Observe(NOTIFICATION_PURCHASE_FAILED, &Self::OnRefused);
    Observe(NOTIFICATION_PURCHASE_CANCELLED, &Self::OnCanceled);
    Observe(NOTIFICATION_RESTORE_FAILED, &Self::OnRestoreFailed);
    Observe(NOTIFICATION_RESTORE_SUCCEEDED, &Self::OnPurchased);
    androidStore->setupService();
    androidStore->startUsingService();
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

void AndroidPurchaseController::StartPurchase(const std::string& longId) { androidStore->beginPurchase(longId); }

void AndroidPurchaseController::OnAskUser(const std::string& id) { androidStore->completePurchase(id); }

void AndroidPurchaseController::OnRestoreFailed(const std::string& longId) {
    Log::Info("notification_purchase_restored_failed" + longId);
}

void AndroidPurchaseController::Restore() { onRestoreComplete({true, int(products->GetNonConsumable().size())}); }

}
