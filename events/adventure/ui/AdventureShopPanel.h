#pragma once
#include "events/adventure/AdventureShop.h"
#include "farm/view/billboard/ShopPanel.h"

namespace Bramblewick::Events {

class AdventureProgress;

// The adventure's shop: snowy animals for buttons.
class ShopPanel : public Farm::UI::BaseShopPanel {
public:
    COMPONENT(ShopPanel, Farm::UI::BaseShopPanel)
protected:
    Farm::Shop::BaseShopItemsInfo& ShopItemsInfo() override { return *shop; }
    Farm::Shop::BaseShopBehaviour& ShopBehaviour() override { return *shop; }
    Triggers::TriggerEvents OpenEvent() const override {
        return Triggers::TriggerEvents::event_snowadventure_shop_opened;
    }
    void NotifyNotEnoughResource() override;

private:
    Dependency<AdventureShopInfo> shop{this};
    Dependency<AdventureProgress> progress{this};
};

}
