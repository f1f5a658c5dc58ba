#include "framework/core/Injectables.h"
#include "ui/elements/AlertView.h"
#include "ui/elements/AlphaFadeElement.h"
#include "ui/elements/AnimalSelectionIndicator.h"
#include "ui/elements/AttentionCatcher.h"
#include "ui/elements/Bezier.h"
#include "ui/elements/CameraEffects.h"
#include "ui/elements/CanvasGroupHandler.h"
#include "ui/elements/CustomUIFlashlight.h"
#include "ui/elements/DeviceDialog.h"
#include "ui/elements/DropPanel.h"
#include "ui/elements/EffectPlayers.h"
#include "ui/elements/GraphicsGroup.h"
#include "ui/elements/Indicators.h"
#include "ui/elements/LevelIndicator.h"
#include "ui/elements/ListView.h"
#include "ui/elements/Markers.h"
#include "ui/elements/PopupText.h"
#include "ui/elements/ResourceView.h"
#include "ui/elements/SpriteMasks.h"
#include "ui/elements/SpriteReferenceLoader.h"
#include "ui/elements/StateEvents.h"
#include "ui/elements/StaysInSight.h"
#include "ui/elements/SwipeClose.h"
#include "ui/elements/TabView.h"
#include "ui/elements/UIToggle.h"
#include "ui/elements/ViewHelpers.h"
#include "ui/elements/WorldSpaceFX.h"

namespace Bramblewick {

void UiElementsModule(Injectables& module) {
    module.SingletonAsset<ParticlesDB>("ParticlesDB", "farm/base_db");
    module.Singleton<SpriteMaskMaterialsCache>();
    module.Singleton<DeviceDialog, PlatformDialog>();
    module.SceneObject<ScreenSpaceFXController>();
    module.SceneObject<ShadowCamera>();
    module.SceneObject<DropPanel>();

    module.Component<CanvasGroupHandler, StateReporterEventBroadcaster, StateReporterEventNotifier, SpriteMask,
        MaskedSprite, SpriteReferenceLoader, RectTransformCameraCull, RendererMaterialHandler, LookAtCamera,
        YLockedSprite, Underline, FollowsWorld, StaysInSight, Bezier, FPSCounter, CustomUIFlashlight>();
    module.Component<WorldSpaceFX, AnimationEventParticlePlayer, ManualParticleEmitter, FxBackMatch3, FxPlayStart,
        ScreenSpaceFXController, DestroyAfterDelay, AnimationObjectCreator, ResourceView, CoinInputHandler>();
    module.Component<ShadowCamera, OutlineCamera, OutlinePostEffect, OutlinedObject, DarkeningPostEffect, StaticDOF,
        GaussianBlur>();
    module.Component<DropZone, ExplodeColorBottle, RichTextAlpha, ScreenSpaceIndicators, UpgradableBuildingView,
        AssetBundleManagerBehaviour>();
    module.Component<DropPanel, PopupText, AlertView>();
    module.Component<AlphaFadeElement, UIToggle, UISwitcher, NotificationIndicator, Grayscale, UILightout, RimWhenOff,
        FocusableInputField, GraphicsGroup, GraphicsGroupSimple, LevelIndicator>();
    module.Component<ListView, ListElement, TabView, TabButton, ToggleButton, SwipeClose>();
    module.Component<AnimatorAttention, Match3ButtonAttention, ScaleAttention, AnimalSelectionIndicator>();
}

}
