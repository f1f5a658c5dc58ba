/*
 * Fits the general shop panel to the adventure by overriding the hooks of its base class. Items,
 * behaviour and the opening trigger come from here.
 */
#pragma once
#include "events/adventure/AdventureShop.h"
#include "farm/view/billboard/ShopPanel.h"

namespace Bramblewick::Match3 {
class Match3Loader;
}

namespace Bramblewick::Events {

class AdventureProgress;

// The adventure's shop: snowy animals for buttons.
class ShopPanel : public Farm::UI::BaseShopPanel {
public:
    COMPONENT(ShopPanel, Farm::UI::BaseShopPanel)
protected:
    void OnStart() override;
    // Items and behaviour are one and the same object, so both hooks must keep leading to the same
    // shop.
    Farm::Shop::BaseShopItemsInfo& ShopItemsInfo() override { return *shop; }
    Farm::Shop::BaseShopBehaviour& ShopBehaviour() override { return *shop; }
    Triggers::TriggerEvents OpenEvent() const override {
        return Triggers::TriggerEvents::event_snowadventure_shop_opened;
    }
    void NotifyNotEnoughResource() override;

private:
    Dependency<AdventureShopInfo> shop{this};
    Dependency<AdventureProgress> progress{this};
    Dependency<Match3::Match3Loader> levels{this};
};

}
