#pragma once

namespace Bramblewick::Farm::AnimalCollection {

// Told when an animal has grown up in its close-up, and the player leaves that.
struct FullyUpgradedNotice {
    virtual void NotifyAnimalFullyUpgraded() = 0;

protected:
    ~FullyUpgradedNotice() = default;
};

}
