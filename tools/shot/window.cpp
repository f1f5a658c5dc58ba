// A picture of an open window: see the help below.
#include "app/Game.h"
#include "engine/host/Offscreen.h"
#include "engine/input/Input.h"
#include "engine/scene/SceneManager.h"
#include "ui/WindowLoader.h"
#include <algorithm>
#include <cstdio>
#include <ctime>
#include <GLES3/gl3.h>

static const char* help =
    R"(tools/windowshot NAME OUT.png [option...]: opens a window with its example data and writes what it looks like.
  --size WxH       of the picture (1080x1920)
  --language de    of its texts (en)
  --scene NAME     what it stands over (Match)
  --wait SECONDS   from its request to the picture (1.5)
It also prints what the frames cost, and the draw calls of the last.
)";

int main(int count, char** arguments) try {
    std::vector<std::string> names;
    std::string language = "en", scene = "Match";
    int width = 1080, height = 1920;
    double wait = 1.5;
    for (int i = 1; i < count; ++i) {
        std::string option = arguments[i];
        if (option.rfind("--", 0) != 0) {
            names.push_back(option);
            continue;
        }
        if (i + 1 >= count)
            throw std::runtime_error(option + " needs a value");
        std::string value = arguments[++i];
        if (option == "--size")
            std::sscanf(value.c_str(), "%dx%d", &width, &height);
        else if (option == "--language")
            language = value;
        else if (option == "--scene")
            scene = value;
        else if (option == "--wait")
            wait = std::stod(value);
        else
            throw std::runtime_error("unknown option " + option);
    }
    if (names.size() != 2) {
        std::fputs(help, stdout);
        return 2;
    }

    Engine::OffscreenContext context(width, height);
    Engine::World world;
    world.journal.echo = true;
    world.systemLanguage = language;
    Bramblewick::SetUpGame(world, {.assetFolder = "assets", .dataFolder = "", .picture = true, .serverUrl = ""});
    Engine::Screen::Of(world).Resize(width, height);
    world.FindService<Lodestar::Core>()->Init();
    if (!world.scenes.Load(scene))
        throw std::runtime_error("there is no scene " + scene);
    // Milliseconds of the processor for the frames of so many seconds: the usual one and the slowest.
    auto run = [&](const char* what, double seconds) {
        std::vector<double> frames;
        for (double at = 0; at < seconds; at += 1 / 60.0) {
            auto start = std::clock();
            world.Step(1 / 60.0);
            glFinish();
            frames.push_back(double(std::clock() - start) * 1000 / CLOCKS_PER_SEC);
        }
        auto slowest = std::ranges::max_element(frames);
        auto at = slowest - frames.begin();
        double most = *slowest;
        std::ranges::sort(frames);
        std::printf(
            "%-8s %5.1f ms a frame, %6.1f the slowest (frame %d)\n", what, frames[frames.size() / 2], most, int(at));
    };
    run("arrival", 1.5);
    run("before", 1);
    Bramblewick::WindowLoader::Show(world, names[0]);
    run("opening", wait);
    auto* graphics = world.FindService<Engine::Graphics>();
    graphics->Screenshot().Save(names[1]);
    run("open", 0.5);
    world.FindService<Engine::Input>()->Key(Engine::Input::backKey, true);
    run("closing", 1);
    Bramblewick::WindowLoader::Show(world, names[0]);
    run("again", wait);
    std::printf("%s\n", graphics->Describe().c_str());
    return 0;
} catch (const std::exception& error) {
    std::fprintf(stderr, "windowshot: %s\n", error.what());
    return 1;
}
