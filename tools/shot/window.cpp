// Pictures of open windows: see the help below.
#include "app/Game.h"
#include "engine/host/Offscreen.h"
#include "engine/scene/SceneManager.h"
#include "match3/flow/IMatch3Controller.h"
#include "match3/mechanics/Match3Loader.h"
#include "tools/shot/Options.h"
#include "tools/shot/Sheet.h"
#include "ui/DialogManager.h"
#include "ui/DynamicAssetLoader.h"
#include "ui/WindowBehaviour.h"
#include "ui/WindowLoader.h"
#include <algorithm>
#include <chrono>
#include <cstdio>
#include <GLES3/gl3.h>
#include <thread>

using namespace Bramblewick;

static const char* help =
    R"(tools/windowshot NAME... OUT.png [option...]: opens windows with their example data and writes
what they look like, several side by side; "all" for every one that is listed.
  --size WxH       of one picture (1080x1920)
  --language de    of the texts (en)
  --scene NAME     what they stand over (Match)
  --data DIR       the player who sees them (a new one)
  --level N        the level that is about to start, for its windows (1)
  --wait SECONDS   from a window's request to its picture (1.5)
It also prints what the frames took in milliseconds, the draw calls, and what takes video memory.
)";

// The defaults repeat what the help text gives in brackets, so a change to one of them belongs in
// both places.
struct Order {
    std::vector<std::string> windows;
    std::string out, language = "en", scene = "Match", data;
    int width = 1080, height = 1920, level = 1;
    double wait = 1.5;
};

static Order Read(int count, char** arguments) {
    Order order;
    // The plain names come back as one list, in which the picture's path stands last, and the next
    // lines split it off. The rest must hold at least one window, because main looks at
    // windows.front() without asking whether there is one.
    order.windows = ReadOptions(count, arguments, help, 2,
        {SizeOption(order.width, order.height), {"--language", order.language}, {"--scene", order.scene},
            {"--data", order.data}, {"--level", order.level}, {"--wait", order.wait}});
    order.out = order.windows.back();
    order.windows.pop_back();
    return order;
}

// The usual frame of so many seconds, and the slowest. Frames come 60 times a second at most, as in the game: pictures
// are decoded beside them.
static void Measure(Engine::World& world, const char* what, double seconds) {
    // Needs a time above zero, as the figures at the end are taken from at least one frame.
    std::vector<double> frames;
    // Counts game time in fixed steps, so a slow machine takes longer over the same number of
    // frames: 0.2 seconds are about 12, however long each one lasts.
    for (double at = 0; at < seconds; at += 1 / 60.0) {
        auto start = std::chrono::steady_clock::now();
        world.Step(1 / 60.0);
        glFinish();  // as a window's swap would wait for it
        frames.push_back(std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count());
        // The wait comes after the time was taken and so isn't part of it. A frame that took
        // longer than 16.667 ms is followed by the next at once.
        std::this_thread::sleep_until(start + std::chrono::microseconds(16667));
    }
    std::ranges::sort(frames);
    // After sorting, the middle is the median, which a single slow frame doesn't shift; of 12
    // frames it is the seventh.
    std::printf("  %-8s %5.1f, at most %.1f\n", what, frames[frames.size() / 2], frames.back());
}

// Asks every active window under any root to cancel. The frames that main runs afterwards give
// them time to go.
static void CloseAll(Engine::World& world) {
    for (auto& root : world.scenes.Roots())
        for (auto* window : root->GetComponentsInChildren<WindowBehaviour>())
            if (window->IsActive())
                window->Cancel();
}

int main(int count, char** arguments) try {
    auto order = Read(count, arguments);
    // Stands before the world so that it is destroyed after it: whatever the world still frees
    // needs the OpenGL context. The glFinish in Measure needs it, too.
    Engine::OffscreenContext context(order.width, order.height);
    Engine::World world;
    world.journal.echo = true;
    world.systemLanguage = order.language;
    SetUpGame(world, {.assetFolder = "assets", .dataFolder = order.data, .picture = true, .serverUrl = ""});
    Engine::Screen::Of(world).Resize(order.width, order.height);
    auto& core = *world.FindService<Lodestar::Core>();
    core.Init();
    if (!world.scenes.Load(order.scene))
        throw std::runtime_error("there is no scene " + order.scene);
    // The level starts only when the scene is loaded, and before the first window opens, so
    // windows that tell of the current level find one.
    auto level = std::make_shared<Match3::Match3Level>(Match3::Match3Level{.levelIndex = order.level});
    core.DiContainer().Resolve<Match3::IMatch3Controller>().StartDebugLevel(level);
    core.DiContainer().Resolve<Match3::IMatch3Controller>().TryLoseLife();  // as for a level that has begun
    // Counts only as the first name, and then replaces the whole list; other names beside it are
    // dropped.
    if (order.windows.front() == "all")
        order.windows = core.DiContainer().Resolve<IAssetLoader>().AssetIds();

    std::printf("%s\n", order.scene.c_str());
    // Lets the scene settle before the first window, so that its loading isn't counted among the
    // frames of that window.
    Measure(world, "arrives", 1.5);
    Measure(world, "rests", 1);
    auto& graphics = *world.FindService<Engine::Graphics>();
    auto& listed = core.DiContainer().Resolve<IAssetLoader>();
    std::vector<Engine::Picture> shots;
    for (auto& window : order.windows) {
        if (!listed.IsAssetReady(window)) {  // a part of one, such as VictoryDogs
            std::printf("%s is no window\n", window.c_str());
            continue;
        }
        std::printf("%s\n", window.c_str());
        WindowLoader::Show(world, window);
        Measure(world, "opens", order.wait);
        // Taken straight after the wait, while the window is still open. The 0.2 seconds that
        // follow show what it costs once it has arrived.
        shots.push_back(graphics.Screenshot());
        Measure(world, "rests", 0.2);
        std::printf("  %s\n", graphics.Describe().c_str());
        CloseAll(world);
        Measure(world, "closes", 1);
        if (!world.scenes.FindComponent<DialogManager>()->Hub().children().empty())
            world.scenes.Load(order.scene);  // the sky of a won level stays until the scene goes
    }
    // Reached when each name was passed over as no window; the catch below turns this into exit
    // code 1, and no file is written.
    if (shots.empty())
        throw std::runtime_error("there is nothing to see");
    std::printf("Textures at the end:\n%s", graphics.DescribeTextures().c_str());
    Sheet(shots, 7).Save(order.out);
    return 0;
} catch (const std::exception& error) {
    std::fprintf(stderr, "windowshot: %s\n", error.what());
    return 1;
}
