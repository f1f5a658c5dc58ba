#include "app/Game.h"
#include "app/Modules.h"
#include "engine/anim/Tween.h"
#include "engine/assets/Assets.h"
#include "engine/audio/Audio.h"
#include "engine/base/Files.h"
#include "engine/console/DeveloperGui.h"
#include "engine/nav/PathFinding.h"
#include "engine/render/Graphics.h"
#include "engine/render/Renderer.h"
#include "engine/scene/SceneManager.h"
#include "engine/ui/Widgets.h"
#include "start/ContentWindows.h"
#include "text/StringsController.h"

namespace Bramblewick {

void SetUpGame(Engine::World& world, const GameSetup& setup) {
    world.assetFolder = setup.assetFolder;
    world.dataFolder = setup.dataFolder;
    if (!setup.dataFolder.empty())
        Engine::MakeFolder(setup.dataFolder);
    world.random.Seed(setup.seed);
    Engine::AssetsModule(world);
    Engine::RenderModule(world);
    Engine::UiModule(world);
    Engine::AnimationModule(world);
    Engine::ChanceForShow(world.scenes).Seed(setup.seed);
    Engine::AudioModule(world, setup.sound);
    Engine::PathFindingModule(world);
    Engine::DeveloperGui::Of(world.journal);
    if (setup.picture)
        Engine::Graphics::Add(world);
    auto& core = Lodestar::Core::Add(world, AllModules());
    if (setup.developer)
        core.SetConfigName("config_dev");
    StringsController::LoadEarly(world);
    ShowContentTrouble(world);
    core.adjustConfig = [url = setup.serverUrl](App::Config& config) {
        auto& server = config.MainHttpRpcClient;
        if (!url.empty()) {
            server.serverUrl = url;
            config.AssetBundleLoader.contentUrl = url + "/content";
        }
        server.silenceMode |= server.serverUrl.empty();
    };
}

}
