#pragma once
#include "economy/BankHandlers.h"
#include "engine/ui/Widgets.h"
#include "framework/core/BaseBehaviour.h"

namespace Bramblewick::Match3 {

// An offer of lives, as a shop shows it: how many, for how much.
class MaxLifeShopSlot : public BaseBehaviour {
public:
    Event<Bank::BankKey> Clicked;
    Bank::BankKey Key() const { return key; }
    void SetData(int heart, const std::string& price);
    void OnClick() { Clicked(key); }

    COMPONENT(MaxLifeShopSlot, BaseBehaviour)
    REFLECT(key, heartsCount, lifePrice, buyButton)
private:
    Bank::BankKey key{};
    Engine::Link<Engine::Text> heartsCount{this}, lifePrice{this};
    Engine::Link<Engine::Button> buyButton{this};
};

}
