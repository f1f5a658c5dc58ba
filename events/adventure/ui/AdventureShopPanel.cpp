#include "events/adventure/ui/AdventureShopPanel.h"
#include "events/adventure/AdventureProgress.h"

namespace Bramblewick::Events {

void ShopPanel::NotifyNotEnoughResource() { progress->ShowNotEnoughResourceWindow(); }

}
