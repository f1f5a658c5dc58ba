#include "economy/store/NonIOSPurchaseController.h"
#include "framework/core/Log.h"
#include "services/sdk/publisherPurchase.h"

namespace Bramblewick::Common {

void NonIOSPurchaseController::InitializePurchaseService() {
    Log::Info("NONIosPurchase initializePurchaseService");
    store->startService();
}

void NonIOSPurchaseController::Buy(const std::string& productId) { StartRoutine(GiveLater(productId)); }

Routine NonIOSPurchaseController::GiveLater(std::string productId) {
    co_await Seconds{2};
    Give(productId);
    Forget(productId);  // no store tells of it again
}

}
