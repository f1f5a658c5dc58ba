#include "app/Game.h"
#include "app/Modules.h"
#include "engine/anim/Tween.h"
#include "engine/assets/Assets.h"
#include "engine/audio/Audio.h"
#include "engine/base/Files.h"
#include "engine/console/Console.h"
#include "engine/console/DeveloperGui.h"
#include "engine/input/Input.h"
#include "engine/nav/PathFinding.h"
#include "engine/render/Graphics.h"
#include "engine/render/Renderer.h"
#include "engine/scene/SceneManager.h"
#include "engine/ui/Widgets.h"
#include "framework/core/PlatformRemoteService.h"
#include "start/ContentWindows.h"
#include "text/StringsController.h"

namespace Bramblewick {

static void OpenConsoleByKey(Engine::World& world) {
    constexpr int f1 = 0x4000003A;
    auto& console = Engine::Console::Of(world.journal);
    world.onLayout.Add(&console, [&world, &console] {
        if (!world.FindService<Engine::Input>()->KeyDown(f1))
            return;
        if (console.IsShown())
            console.Hide();
        else
            console.Show();
    });
}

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
    using enum PlatformRemoteService::ApplicationTarget;
    if (auto target = setup.developer ? std::optional(dev) : PlatformRemoteService::CurrentTargetId())
        core.SetConfigName("config_" + Engine::ToText(*target));
    if (setup.developer)
        OpenConsoleByKey(world);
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
