#include "match3/view/Module.h"
#include "framework/core/SceneObjectPool.h"
#include "match3/mechanics/Module.h"
#include "match3/view/Background.h"
#include "match3/view/ChipParts.h"
#include "match3/view/Effect.h"
#include "match3/view/FieldView.h"
#include "match3/view/Match3Dogs.h"
#include "match3/view/Match3Input.h"
#include "match3/view/MatchLevel.h"

namespace Bramblewick {

using namespace Match3::View;

void Match3ViewModule(Injectables& module) {
    Match3Module(module);
    module.SceneSingletonAsset<ChipSettings>("View/ChipSettings");
    module.SceneSingletonAsset<Match3BackgroundSettings>("View/Match3BackConfig");
    module.SceneSingletonAsset<Match3DogsSettings>("GameDesign/Match3DogsSettings", "match3/base");
    module.SceneObject<FieldView>();
    module.SceneObject<Match3DogsBehaviour>();
    module.SceneObject<Match3InputBehaviour>();
    module.SceneObject<MatchLevel>();
    module.Component<MatchLevel, FieldView, FieldConstructor, Match3InputHandler, Match3InputBehaviour,
        BackgroundBehaviour, FieldShakeController, FieldShakeTarget, Effect, Match3DogsBehaviour>();
    module.Component<ChipView, ContainerBehaviour, DropItemContainerBehaviour, AccessoryBehaviour, ColorBottleBehaviour,
        TriggerChipBehaviour, BarrierPart, ChipFX>();
    Match3CellsModule(module);
    Match3EffectsModule(module);
    Match3HudModule(module);
    Match3WindowsModule(module);
}

}
