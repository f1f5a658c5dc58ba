#pragma once
#include "framework/core/Core.h"

namespace Bramblewick {
namespace Wishes {
class WishSettings;
namespace Sequence {
class WishesSequence;
}
}
namespace Farm {
class FigureSettings;
namespace Settings {
class FarmAnimalSettings;
class FarmSettings;
class FarmShopSettings;
}
}
}

namespace Bramblewick::Farm::Shop {

// An animal that the first farm's shop offers stands in many tables. Says in the log which of them lack it: without one
// it would never be offered, or fail later, when somebody has bought it.
class AnimalTables : public Engine::Object {
public:
    void OnInjected() override;
    std::vector<std::string> Faults() const;

private:
    Engine::Dependency<Lodestar::Core> core{this};
    Engine::Dependency<Settings::FarmShopSettings> shop{this, "FarmShop"};
    Engine::Dependency<Settings::FarmSettings> farm{this};
    Engine::Dependency<Settings::FarmAnimalSettings> animals{this};
    Engine::Dependency<FigureSettings> figures{this};
    Engine::Dependency<Wishes::Sequence::WishesSequence> wishes{this};
    Engine::Dependency<Wishes::WishSettings> wishSettings{this};
};

}
