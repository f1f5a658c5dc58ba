#pragma once
#include "tutorial/farm/FarmBlock.h"

// The lessons of the first session, in their order.
namespace Bramblewick::Tutorial {

class FirstAnimalBuyBlock : public FarmBlock {
    void InitImpl() override;
};

}
