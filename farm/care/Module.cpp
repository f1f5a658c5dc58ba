/*
 * Registers what the care of animals needs: the sequence and the settings of wishes as assets, one
 * controller that others get as WishController, and the three kinds of icon as components that can
 * receive their dependencies.
 */
#include "farm/care/BallInteractionIcon.h"
#include "farm/care/DragInteractionIcon.h"
#include "farm/care/SwipeInteractionIcon.h"
#include "farm/care/WishControllerImplementation.h"
#include "farm/care/WishSettings.h"
#include "framework/core/Injectables.h"

namespace Bramblewick {

void FarmCareModule(Injectables& module) {
    module.SingletonAsset<WishesSequence, WishesSequence, Farm::WishPrices>("Wishes/WishesSequence", "farm/base_db");
    module.SingletonAsset<Wishes::WishSettings>("Wishes/WishesSettings", "farm/base_db");
    module.Singleton<Wishes::WishControllerImplementation, Wishes::WishController>();
    module.Component<Interactions::DragInteractionIcon, Interactions::SwipeInteractionIcon,
        Interactions::BallInteractionIcon>();
}

}
