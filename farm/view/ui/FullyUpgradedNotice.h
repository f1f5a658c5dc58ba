#pragma once

namespace Bramblewick::Farm::AnimalCollection {

// Hears when the close-up of an animal ends in which it has grown up.
struct FullyUpgradedNotice {
    virtual void NotifyAnimalFullyUpgraded() = 0;

protected:
    ~FullyUpgradedNotice() = default;
};

}
