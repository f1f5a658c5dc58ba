#pragma once
#include "engine/base/Object.h"
#include "farm/world/Wish.h"

namespace Bramblewick::Wishes {

// Of an animal that wants nothing: a tap shows it all the same.
class EmptyWish : public Engine::Object, public Wish {
public:
    bool IsRealWish() const override { return false; }
    void Init(Farm::MapObjects::Animals::AnimalView* newView, WishIndicator* newIndicator) override;
    void Fulfill() override;
    void Upgrade() override { Fulfill(); }
    void UpdateIndicator() override;
    void SetIndicatorEnabled(bool) override {}
    void SetIsSelectedAnimal(bool) override {}
    void SetIndicatorMode(WishIndicatorMode) override {}
    void SetForceReadyIndicatorDisabled(bool) override {}
    void InitRewardDialog(WishRewardDialog&) override {}
    Wishes::Resource Resource() const override { return Wishes::Resource::Nothing; }
    bool CanBuy() const override { return false; }

private:
    Farm::MapObjects::Animals::AnimalView* view = nullptr;
    WishIndicator* indicator = nullptr;
};

}
