#pragma once
#include "tutorial/farm/FarmBlock.h"

namespace Bramblewick::Events {
class AdventureShopButton;
struct AdventureShopInfo;
}

// The lessons of the winter climb: GameDesign/AdventureTutorials.json.
namespace Bramblewick::Tutorial {

// Why the puppies climb.
class AdventureAboutBlock : public FarmBlock {
    void InitImpl() override;
};

// The first gift has brought buttons: where the shop is, and what it sells.
class AdventureShopButtonBlock : public FarmBlock {
    void InitImpl() override;
    Reference<Events::AdventureShopButton> shopButton{this};
};

// There are buttons enough for an animal, and the player hasn't spent them.
class AdventureBuyAnimalBlock : public FarmBlock {
    void InitImpl() override;
    bool CanBuy() const;
    Reference<Events::AdventureShopButton> shopButton{this};
    Dependency<Events::AdventureShopInfo> shop{this};
};

// What the shop sells, for a list of lessons that doesn't lead there.
class AdventureShopPanelBlock : public FarmBlock {
    void InitImpl() override;
};

}
