#pragma once
#include "engine/base/Event.h"
#include "framework/core/Names.h"
#include <string>
#include <vector>

// The one door to the store that takes real money.
namespace Bramblewick::Common {

struct PurchaseInfo {  // how a purchase has ended
    bool Succeed = false;
    bool Canceled = false;
    bool Given = false;              // set by who has given the player what he bought, as soon as that is done
    std::string ProductId = {};      // the short id, as in ProductSettings
    std::string LongProductId = {};  // under which the store sells it
    std::string TransactionId = {};  // the store's; empty where it tells none
};

struct ProductInfo {  // what the store says of a product
    std::string ProductId, Currency;
    float Price = 0;          // 0: not told
    std::string PriceString;  // to show; empty: not told
};

struct RestoreInfo {
    bool Succeed = false;
    int ProductsCount = 0;
};

class Purchase {
public:
    // Also for purchases of an earlier run that were paid and not given. As long as nobody gives what was bought, the
    // store keeps the purchase, and it comes again at the next start.
    Event<PurchaseInfo&> onPurchaseComplete;
    Event<const RestoreInfo&> onRestoreComplete;
    Event<> onProductInformationReady;

    virtual void Buy(const std::string& productId) = 0;  // the answer may come inside the call, or much later
    virtual void Restore() = 0;
    virtual std::vector<ProductInfo> GetProductsInfo() const = 0;  // none as long as the store is closed
    virtual std::string StoreName() const = 0;                     // "test shop"

protected:
    ~Purchase() = default;
};

}
