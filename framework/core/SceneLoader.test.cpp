/*
 * Runs whole scene changes against a small asset folder and compares the order of what happens.
 * The fixture writes three scenes and the loading screen's template, then creates the core.
 * Neighbours takes the part of sounds, saves and triggers, Picture that of the loading picture,
 * and both write into one story. Note adds the loader's events to it, Told reads and empties it,
 * and game.Run moves the time on.
 */
#include "engine/anim/Animator.h"
#include "engine/assets/Assets.h"
#include "engine/base/Files.h"
#include "framework/core/Check.h"
#include "framework/core/PlayerState.h"
#include "framework/core/TestCore.h"
#include <filesystem>
#include <gmock/gmock.h>
#include <unistd.h>

namespace Bramblewick {
namespace {

using testing::ElementsAre;
using Story = std::vector<std::string>;

struct Neighbours : Object, SceneLoading::Sounds, SceneLoading::Saves, SceneLoading::Triggers, SceneTransferProvider {
    Story story;
    void PlaySceneSound(const std::string& key) override { story.push_back(key); }
    void SaveBeforeScene() override { story.push_back("save"); }
    void SetPlayerLocation(const std::string& location) override { story.push_back("at " + location); }
    void Transfer() override { story.push_back("transfer"); }
};
struct Picture : Component, SceneLoading::LoadingPicture {
    void Tell(std::string text) {
        // A Picture comes out of a template, so it finds the shared story through the core's
        // container.
        world().FindService<Lodestar::Core>()->DiContainer().Resolve<Neighbours>().story.push_back(std::move(text));
    }
    void ShowPicture(bool matchHint, bool hidden) override {
        Tell(std::string("show") + (matchHint ? " hint" : "") + (hidden ? " hidden" : ""));
    }
    void HidePicture() override { Tell("hide"); }
    COMPONENT(Picture, Component, SceneLoading::LoadingPicture)
};
void TestModule(Injectables& module) {
    module.Singleton<Neighbours, Neighbours, SceneLoading::Sounds, SceneLoading::Saves, SceneLoading::Triggers>();
    // Bound a second time under the name "MyFarm", which the last test resolves.
    module.Singleton<Neighbours, SceneTransferProvider>("MyFarm");
    module.Component<Picture>();
}

struct SceneLoaderTest : testing::Test {
    // The process id keeps test programs that run side by side out of each other's folder.
    std::filesystem::path folder = std::filesystem::temp_directory_path() / ("loader_test_" + std::to_string(getpid()));
    Lodestar::TestCore game{{TestModule, ScenesModule}};
    SceneLoader* loader = nullptr;
    Story* story = nullptr;
    SceneLoaderTest() {
        std::filesystem::create_directories(folder / "scenes");
        std::filesystem::create_directories(folder / "templates");
        for (auto* name : {"Farm", "Match", "AdventureEvent"})
            WriteFile((folder / "scenes" / (std::string(name) + ".json")).string(), R"({"objects":[{"name":"Root"}]})");
        WriteFile((folder / "templates/SceneLoaderPortrait.json").string(), R"({"name":"Screen", "Picture":{}})");
        game.world.assetFolder = folder.string();
        game.core.CreateCore();
        loader = &game.Get<SceneLoader>();
        story = &game.Get<Neighbours>().story;
    }
    ~SceneLoaderTest() override { std::filesystem::remove_all(folder); }
    void Note(Event<const std::string&>& event, std::string name) {
        event.Add(&game.core, [this, name](const std::string& scene) { story->push_back(name + ' ' + scene); });
    }
    Story Told() { return std::exchange(*story, {}); }
    void Go(const char* scene) {
        loader->LoadSceneAsync(scene);
        // Enough for a second on each side of the change and the clean-up 0.1 s later.
        game.Run(3);
    }
};

TEST_F(SceneLoaderTest, ALoadRunsThroughItsStepsInOrder) {
    Note(loader->OnSceneLoadStarted, "started");
    Note(loader->OnBeforeSceneLoaded, "before");
    Note(loader->OnSceneLoaded, "loaded");
    Note(loader->OnNextSceneLoaded, "next");
    Note(loader->OnSceneAnimationFinished, "over");
    loader->LoadMatch({&game.core, [this](const std::string&) { story->push_back("finish"); }});
    // Load runs up to its first wait within LoadMatch, so this is told before any time passes.
    EXPECT_THAT(Told(), ElementsAre("started Match", "show hint", "loading_start"));
    game.Run(0.95);
    EXPECT_THAT(Told(), ElementsAre());
    EXPECT_TRUE(loader->IsAnySceneLoadingRightNow());
    // 1.15 s in all: the first second is over, the scene has come, and the second wait is running.
    game.Run(0.2);
    EXPECT_THAT(Told(),
        ElementsAre("save", "at 0", "before Match", "at 0", "loaded Match", "next Match", "hide", "loading_finish"));
    EXPECT_NE(game.world.scenes.Find("/Screen"), nullptr);
    // Past 2 s the second wait ends too: onFinish first, then the event, then the screen goes.
    game.Run(1);
    EXPECT_THAT(Told(), ElementsAre("finish", "over Match"));
    EXPECT_FALSE(loader->IsAnySceneLoadingRightNow());
    EXPECT_EQ(game.world.scenes.Find("/Screen"), nullptr);
    Go("Farm");
    EXPECT_EQ(loader->PreviousSceneName(), "Match");
    // The subscription was used up by Match, as the list is emptied before it is raised.
    EXPECT_THAT(Told(), testing::Not(testing::Contains("next Farm")));
}

TEST_F(SceneLoaderTest, TheScreenStaysUntilTheScenesPicturesAreThere) {
    auto& assets = game.world.AddService(std::make_unique<Assets>());
    assets.decodeWhenFound = true;
    bool isThere = false, waited = false;
    game.world.onDraw.Add(&game.core, [&] {  // as the renderer does
        assets.NextDecoded();
        // LeaveOut is asked on each draw until isThere is set; waited turns true if it once
        // answers false.
        if (game.world.scenes.ActiveScene() == "Farm" && !isThere)
            waited = waited || !assets.LeaveOut(assets.FindSprite("engine/spot")->texture);
    });
    loader->LoadSceneAsync("Farm");
    // The scene comes after about 1 s, so 3 s stay within the five seconds of patience.
    game.Run(3);
    EXPECT_FALSE(waited);
    EXPECT_THAT(Told(), testing::Not(testing::Contains("hide")));
    EXPECT_EQ(game.world.scheduler.TimeScale(), 0) << "the scene's arrival is still to be seen";
    // From now on the draw handler leaves nothing out, so the screen may go.
    isThere = true;
    game.Run(0.1);
    EXPECT_EQ(game.world.scheduler.TimeScale(), 1);
    EXPECT_THAT(Told(), testing::Contains("hide"));
    EXPECT_FALSE(assets.LeaveOut(assets.FindSprite("engine/spot")->texture)) << "from now on it would be seen";
}

TEST_F(SceneLoaderTest, RefusesWhatCantBeLoadedAndDisturbsNothing) {
    // The missing scene is noticed before asyncOperation is set, so a later load isn't blocked.
    EXPECT_THROW(loader->LoadSceneAsync("Nowhere"), Lodestar::CheckingException);
    EXPECT_FALSE(loader->IsAnySceneLoadingRightNow());
    loader->OnSceneLoadStarted.Add(&game.core, [](const std::string&) { throw std::runtime_error("a guest"); });
    loader->LoadSceneAsync("Farm");
    try {
        loader->LoadSceneAsync("Match");
        FAIL();
    } catch (const Lodestar::CheckingException& error) {
        EXPECT_STREQ(error.what(), "Other scene is loading right now");
    }
    game.Run(3);
    EXPECT_EQ(game.world.scenes.ActiveScene(), "Farm");
    EXPECT_FALSE(loader->IsAnySceneLoadingRightNow()) << "a guest's exception doesn't stop the load";
}

TEST_F(SceneLoaderTest, ALevelCanBeLeftWhileItIsPaused) {
    game.world.scheduler.SetTimeScale(0);
    loader->LoadSceneAsync("Farm");
    // The waits count real seconds, and the scene's arrival sets the scale back to 1.
    game.Run(3);
    EXPECT_FALSE(loader->IsAnySceneLoadingRightNow());
    EXPECT_EQ(game.world.scheduler.TimeScale(), 1);
}

TEST_F(SceneLoaderTest, ARestartDuringALoadTakesTheLoadingScreenAway) {
    loader->LoadSceneAsync("Farm");
    game.Run(0.5);
    EXPECT_NE(game.world.scenes.Find("/Screen"), nullptr);
    game.core.StopAndDestroyAndDestroyStorageIfYouWant(false);
    // The screen is kept across scene changes, so this load wouldn't remove it; the handler on the
    // core's stop does.
    game.world.scenes.LoadAsync("Match");
    game.Run(0.1);
    EXPECT_EQ(game.world.scenes.Find("/Screen"), nullptr);
    EXPECT_EQ(game.world.scenes.ActiveScene(), "Match");
}

TEST_F(SceneLoaderTest, ACallbackOfTheOldSceneIsDropped) {
    bool called = false, once = false;
    auto* old = game.world.scenes.Create("Old");
    // Bound to an object of the old scene, which is gone by the time onFinish is due.
    loader->LoadSceneAsync("Farm", {old, [&](const std::string&) { called = true; }});
    game.Run(3);
    EXPECT_FALSE(called);
    loader->LoadScene("Match", {&game.core, [&](const std::string& scene) { once = scene == "Match"; }});
    // After 1.2 s the scene is there but the screen still stands: this callback comes with the
    // scene, not at the end.
    game.Run(1.2);
    EXPECT_TRUE(once);
}

TEST_F(SceneLoaderTest, ThePlayersPlaceFollowsTheScenes) {
    auto& player = game.Get<PlayerState>();
    player.SetFarmSkin("meadow");
    EXPECT_EQ(player.GetSkin(), "");
    Go("Farm");
    // Match doesn't count as a new place: the player stays in the farm and keeps its skin.
    Go("Match");
    EXPECT_TRUE(player.InFarm());
    EXPECT_EQ(player.LastLocation(), PlayerLocation::Nowhere);
    EXPECT_EQ(player.GetSkin(), "meadow");
    Told();
    Go("AdventureEvent");
    EXPECT_TRUE(player.InEvent());
    EXPECT_EQ(player.LastLocation(), PlayerLocation::Farm);
    EXPECT_THAT(Told(), testing::Contains("at AdventureEvent"));
    // The last place was the farm, so the transfer goes to the provider named "MyFarm".
    game.Get<SceneTransfer>().GoToLastPlayerLocation();
    auto* farm = dynamic_cast<Neighbours*>(&game.Get<SceneTransferProvider>("MyFarm"));
    EXPECT_THAT(farm->story, ElementsAre("transfer"));
}

}
}
