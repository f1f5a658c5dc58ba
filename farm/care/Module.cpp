#include "farm/care/WishesSequence.h"
#include "framework/core/Injectables.h"

namespace Bramblewick {

void FarmCareModule(Injectables& module) {
    module.SingletonAsset<WishesSequence, WishesSequence, Farm::WishPrices>("Wishes/WishesSequence", "farm/base_db");
}

}
