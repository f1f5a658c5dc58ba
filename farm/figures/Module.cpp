/*
 * Registers the figure settings as a singleton asset, the three figure components, and the state
 * reporter with the module's world.
 */
#include "engine/anim/AnimatorController.h"
#include "farm/figures/Figure.h"
#include "farm/figures/FigureStateReporter.h"
#include "framework/core/Injectables.h"

namespace Bramblewick {

void FarmFiguresModule(Injectables& module) {
    module.SingletonAsset<Farm::FigureSettings>("Graphics/Figures");
    module.Component<Farm::Figure, Farm::FigureShadow, Farm::FigureWear>();
    Engine::AddStateBehaviour<Farm::FigureStateReporter>(module.world);
}

}
