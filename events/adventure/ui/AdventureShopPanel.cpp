/*
 * Closes the adventure's shop when a level starts, and leaves the window about missing resources
 * to the progress object.
 */
#include "events/adventure/ui/AdventureShopPanel.h"
#include "events/adventure/AdventureProgress.h"
#include "match3/mechanics/Match3Loader.h"

namespace Bramblewick::Events {

void ShopPanel::OnStart() {
    BaseShopPanel::OnStart();
    levels->onStartLevel.Add(this, [this](auto&&...) { Close(); });  // the way to more buttons
}

void ShopPanel::NotifyNotEnoughResource() { progress->ShowNotEnoughResourceWindow(); }

}
