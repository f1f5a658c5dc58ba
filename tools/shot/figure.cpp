// Pictures of farm figures: see the help below.
#include "farm/figures/Figure.h"
#include "app/Game.h"
#include "engine/anim/Animator.h"
#include "engine/host/Offscreen.h"
#include "engine/scene/SceneManager.h"
#include "tools/shot/Options.h"
#include "tools/shot/Sheet.h"
#include "ui/elements/ViewHelpers.h"
#include <algorithm>
#include <chrono>
#include <cstdio>
#include <filesystem>
#include <GLES3/gl3.h>

using namespace Bramblewick;
using Farm::Figure;

static const char* help =
    R"(tools/figureshot FIGURE... OUT.png [option...]: farm figures on a meadow, seen by the farm's camera.
FIGURE is a name of resources/Graphics/Figures.json, with a coat and things to wear if any: cow_grown:Cow_Black:hat
"herd" stands for every animal at every age in every coat.
  --play STATE:N   of the animals' animator, with N as its ActiveState, which lasting states wait for (0)
  --animator NAME  another than that of the figure's template: farm/puppy
  --frames N       a film strip of so many pictures (1)
  --every S        seconds between two of them (0.1)
  --wait S         before the first (0.5)
  --columns N      figures in a row (5)
  --zoom UNITS     the camera's distance (40); with less than 15 in the finer pictures of close-ups
  --size WxH       of one picture (1080x1920)
It also prints draw calls, the milliseconds of a frame, and what takes video memory.
)";

struct Order {
    std::vector<std::string> figures;
    std::string out, state, animator;
    int active = 0;
    int width = 1080, height = 1920, frames = 1, columns = 5;
    double every = 0.1, wait = 0.5;
    float zoom = 40;
};

static Order Read(int count, char** arguments) {
    Order order;
    auto play = [&](const std::string& value) {
        auto colon = value.find(':');
        order.state = value.substr(0, colon);
        return colon == value.npos || std::sscanf(value.c_str() + colon, ":%d", &order.active) == 1;
    };
    order.figures = ReadOptions(count, arguments, help, 2,
        {{"--play", play}, {"--animator", order.animator}, {"--frames", order.frames}, {"--every", order.every},
            {"--wait", order.wait}, {"--columns", order.columns}, {"--zoom", order.zoom},
            SizeOption(order.width, order.height)});
    order.out = order.figures.back();
    order.figures.pop_back();
    return order;
}

static std::vector<std::string> Herd(Engine::World& world) {
    auto& settings = world.FindService<Lodestar::Core>()->DiContainer().Resolve<Farm::FigureSettings>();
    std::vector<std::string> all;
    for (auto& [look, colors] : settings.looks)
        for (auto* age : {"_baby", "_young", "_grown"}) {
            std::string kind = look.substr(0, look.find('_'));
            kind[0] = char(std::tolower(kind[0]));
            all.push_back(kind + age + ':' + look);
        }
    return all;
}

static SceneObject& AddCamera(Engine::World& world, float distance) {
    auto* object = world.scenes.Create("Camera");
    object->tag = "MainCamera";
    object->SetLocalAngles({40, 215, 0});
    object->SetLocalPosition(object->localRotation() * Vec3(0, 0, -distance));
    auto* camera = object->AddComponent<Camera>();
    camera->orthographic = false;
    camera->fieldOfView = 30;
    camera->background = Color::Parse("#93D44F");
    return *object;
}

// The game's own for animals and buildings, with their animators.
static std::string TemplateOf(Engine::World& world, const std::string& figure) {
    std::string animal = figure;
    for (auto* age : {"_baby", "_young", "_grown"})
        if (auto at = figure.find(age); at != figure.npos)
            animal = figure.substr(0, at) + (*(age + 1) == 'b' ? "_0" : *(age + 1) == 'y' ? "_1" : "_2");
    for (std::size_t i = 0; i < animal.size(); ++i)
        if (i == 0 || animal[i - 1] == '_')
            animal[i] = char(std::toupper(animal[i]));
    if (world.FindService<Engine::Assets>()->Has("templates/farm/animals/" + animal + ".json"))
        return "farm/animals/" + animal;
    return std::isdigit((unsigned char)figure.back()) ? "farm/Building" : "farm/Figure";
}

static void Place(Engine::World& world, const std::string& text, Vec3 at) {
    auto first = text.find(':'), second = text.find(':', std::min(first, text.size() - 1) + 1);
    std::string name = text.substr(0, first);
    std::string look = first == text.npos ? "" : text.substr(first + 1, second - first - 1);
    const std::string source = TemplateOf(world, name);
    auto* object = world.scenes.Instantiate(*world.scenes.FindTemplate(source));
    object->SetLocalPosition(at);
    object->GetComponent<Figure>()->Show(name, look);
    if (second != text.npos) {
        auto* wear = world.scenes.Create("Wear", object);
        wear->SetActive(false);
        wear->AddComponent<Farm::FigureWear>()->thing = text.substr(second + 1);
        wear->SetActive(true);
    }
}

int main(int count, char** arguments) try {
    auto order = Read(count, arguments);
    Engine::OffscreenContext context(order.width, order.height);
    Engine::World world;
    world.journal.echo = true;
    SetUpGame(world, {.assetFolder = "assets", .dataFolder = "", .picture = true, .serverUrl = ""});
    for (auto& entry : std::filesystem::recursive_directory_iterator("assets/bundles"))
        if (entry.path().filename() == "bundle.json")
            world.FindService<Engine::Assets>()->Mount(Engine::FolderSource(entry.path().parent_path() / "resources"));
    Engine::Screen::Of(world).Resize(order.width, order.height);
    world.FindService<Lodestar::Core>()->Init();
    auto& camera = AddCamera(world, order.zoom);
    if (order.figures.front() == "herd")
        order.figures = Herd(world);
    order.columns = std::min(order.columns, int(order.figures.size()));

    const int rows = (int(order.figures.size()) + order.columns - 1) / order.columns;
    const Vec3 right = camera.WorldRotation() * Vec3(1, 0, 0), nearer = glm::cross(Vec3(0, 1, 0), right);
    const float across = order.zoom * 0.5f * float(order.width) / float(order.height) / float(order.columns),
                deep = order.zoom * 0.75f / float(std::max(rows, 4));
    for (int i = 0; i < int(order.figures.size()); ++i) {
        float x = float(i % order.columns) - float(order.columns - 1) / 2,
              z = float(i / order.columns) - float(rows - 1) / 2;
        Place(world, order.figures[std::size_t(i)], right * (x * across) + nearer * (z * deep + order.zoom * 0.07f));
    }
    auto all = [&](auto&& act) {
        for (auto& root : world.scenes.Roots())
            for (auto* figure : root->GetComponentsInChildren<Figure>())
                act(*figure);
    };
    if (!order.animator.empty())
        all([&](Figure& figure) {
            auto* animator = figure.GetComponent<Animator>();
            (animator ? animator : figure.object().AddComponent<Animator>())->SetController(order.animator);
        });
    if (order.zoom < 15)
        all([](Figure& figure) { figure.SetClose(true); });
    auto run = [&](double seconds) {
        for (double at = 0; at < seconds - 1e-6; at += 1 / 60.0)
            world.Step(1 / 60.0);
    };
    run(order.wait);
    if (!order.state.empty())
        all([&](Figure& figure) {
            if (auto* animator = figure.GetComponent<Animator>()) {
                animator->SetInt("ActiveState", order.active);
                animator->SetBool(order.state, true);  // of those that last as long as it
                animator->Play(order.state, 0, 0);
            }
        });
    auto& graphics = *world.FindService<Engine::Graphics>();
    std::vector<Engine::Picture> shots;
    for (int i = 0; i < order.frames; ++i) {
        run(i ? order.every : 1 / 60.0);
        shots.push_back(graphics.Screenshot());
    }
    std::vector<double> times;
    for (int i = 0; i < 60; ++i) {
        auto start = std::chrono::steady_clock::now();
        graphics.drawToWindow = i % 2;
        world.Step(1 / 60.0);
        glFinish();
        times.push_back(std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count());
    }
    std::vector<double> unseen, seen;
    for (std::size_t i = 0; i < times.size(); ++i)
        (i % 2 ? seen : unseen).push_back(times[i]);
    std::ranges::sort(unseen);
    std::ranges::sort(seen);
    std::printf("%zu figures: a frame takes %.2f ms, %.2f with its picture; %s\n%s", order.figures.size(),
        unseen[unseen.size() / 2], seen[seen.size() / 2], graphics.Describe().c_str(),
        graphics.DescribeTextures().c_str());
    Sheet(shots, std::max(1, 2600 / order.width)).Save(order.out);
    return 0;
} catch (const std::exception& error) {
    std::fprintf(stderr, "figureshot: %s\n", error.what());
    return 1;
}
