#pragma once
#include "content/AssetBundleManager.h"
#include "engine/anim/Tween.h"
#include "engine/assets/Assets.h"
#include "engine/audio/Audio.h"
#include "engine/render/Renderer.h"
#include "engine/scene/SceneManager.h"
#include "engine/ui/Widgets.h"
#include "framework/core/TestCore.h"
#include "framework/persistence/JsonSerializationProvider.h"
#include "framework/persistence/LocalStorageImpl.h"
#include "services/FeatureManager.h"
#include "start/ContentWindows.h"
#include "ui/StandaloneWindow.h"

namespace Bramblewick {

void ContentModule(Injectables& module);
void TextModule(Injectables& module);
void SoundModule(Injectables& module);
void UiElementsModule(Injectables& module);
void UiLoadingModule(Injectables& module);
void FarmTerrainModule(Injectables& module);
void FarmAnimalsModule(Injectables& module);
void StartModule(Injectables& module);

// A game with the built-in content, without picture, sound card or saves.
struct TestContent : Lodestar::TestCore {
    explicit TestContent(std::vector<Lodestar::Module> more = {}) : TestCore(With(std::move(more))) {
        world.assetFolder = "assets";
        Engine::AssetsModule(world);
        Engine::RenderModule(world);
        Engine::UiModule(world);
        Engine::AnimationModule(world);
        Engine::AudioModule(world, false);
        ShowContentTrouble(world);
    }
    static std::vector<Lodestar::Module> With(std::vector<Lodestar::Module> more) {
        more.insert(more.begin(),
            {[](Injectables& module) {
                 module.Singleton<Lodestar::JsonSerializationProvider, Lodestar::SerializationProvider>();
                 module.Singleton<Lodestar::LocalStorageImpl, Lodestar::LocalStorage>();
                 module.Component<StandaloneWindow, NoInternetStandaloneWindow, InsufficientSpaceStandaloneWindow>();
                 module.SingletonAsset<Features::FeatureSettings>("FeatureSettings", "common/base_db");
                 module.Singleton<FeatureManager>();
             },
                ContentModule, TextModule, SoundModule, UiElementsModule, UiLoadingModule, FarmTerrainModule,
                FarmAnimalsModule, StartModule});
        return more;
    }
};

}
