#include "match3/view/Module.h"
#include "match3/view/effects/AnimalEffects.h"
#include "match3/view/effects/FieldEffects.h"
#include "match3/view/effects/Flights.h"
#include "match3/view/effects/Seeker.h"

namespace Bramblewick {

using namespace Match3::View;

void Match3EffectsModule(Injectables& module) {
    module.Component<FieldEffects, BonusSplash, Combination, CombinationAoeAndLine, CombinationColorBombAndColorBomb,
        LightBand, ColorBombTentacle, ColorBombSplashObject, Seeker>();
    module.Component<Flight, CollectedMovesChip, CollectedHiddenObject, CollectedDropItem, CoinTrail, CellContainerChip,
        JumpOutChip, BroughtBooster, SwapGloves, Shovel>();
    module.Component<AnimalHelper, PigHelper, CowHelper, SheepHelper, ChickenHelper, HorseHelper>();
}

}
