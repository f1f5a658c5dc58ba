#include "framework/link/TestServer.h"
#include "framework/link/TimerManager.h"
#include "framework/persistence/DataController.h"
#include "framework/persistence/TestDamage.h"
#include <gtest/gtest.h>

using namespace Lodestar;

namespace {

struct Cow {
    std::string name;
    std::map<std::string, int> likes;
    std::shared_ptr<TimerData> timer;
    REFLECT(name, likes, timer)
};
struct Herd {
    std::vector<Cow> cows;
    std::optional<int> best;
    REFLECT(cows, best)
};

struct HerdController : DataController<Herd> {
    const char* componentName() const override { return "herd"; }
    void Init() override {
        for (auto& cow : Data()->cows)
            if (cow.timer)
                timers->RestoreTimer(cow.timer, [] {});
        timers->Start();
    }
    std::unique_ptr<Herd> CreateDefaultState() override {
        auto timer = std::make_shared<TimerData>();
        return std::make_unique<Herd>(Herd{{{"Bella", {{"hay", 3}}, timer}, {"Lotte", {}, timer}}, 1});
    }
    Dependency<TimerManager> timers{this};
};
void HerdModule(Injectables& module) { module.Singleton<HerdController>(); }
void OwnNames(Bramblewick::App::Config& config) { config.Core.AppNamespaces = {"(anonymous namespace)"}; }

TEST(Damage, TheGameStartsWithWhateverIsLeftOfASave) {
    TestFolder folder;
    {
        TestGame game(folder, {HerdModule}, OwnNames);
        game.core.CreateCore();
        game.Get<HerdController>().Save();
    }
    auto whole = *ReadFile(folder.File("storage.db"));
    Engine::Random random(7);
    for (int i = 0; i < 1500; ++i) {
        auto damaged = Damaged(whole, random);
        SCOPED_TRACE("turn " + std::to_string(i) + ": " + damaged);
        WriteFile(folder.File("storage.db"), damaged);
        std::filesystem::remove(folder.File("storage.db.damaged"));
        TestGame game(folder, {HerdModule}, OwnNames);
        ASSERT_NO_THROW(game.core.CreateCore());
        ASSERT_TRUE(game.Get<HerdController>().Data());
        game.Run(0.05);
        ASSERT_EQ(game.Log().find("exception:"), std::string::npos) << game.Log();
    }
}

TEST(Damage, NoAnswerOfTheServerHarmsTheGame) {
    std::string sound = TestServer::Good(
        R"(["client","setSessionInfo",{"sessionId":"s1","conflictDevices":true,"serverComponentNames":["time","auth","save","user","minievent"]}],)"
        R"(["auth","onLogin",{"userId":"7","userGroups":{"a":"b"},"signIn":true}],["time","onGetServerTime",{"serverTime":1700000000}],)"
        R"(["minievent","onGetCurrent",{"events":[{"id":1,"name":"Adventure","skin":"a","active":1,"dateStart":1,"dateEnd":2}],"next":null}],)"
        R"(["user","ontryReplaceLocalUserId",{"result":false,"new_profile":{"userId":"8","name":"x","avatar":"","level":3,"saveTime":4,"collections":{"herd":"{}"}}}],)"
        R"(["save","onGetSave",{"result":"save","save":{"herd":"{\"state\":{\"cows\":[]}}"}}],["save","onPutSave",{}])",
        1, R"({"errorLevel":1,"message":"slow","line":3})");
    Engine::Random random(11);
    TestServer game({HerdModule});
    for (int i = 0; i < 4000; ++i) {
        game.Rpc().SendImmediately("time", "getServerTime", std::string());
        game.Rpc().Paused = false;
        for (int frame = 0; game.net.open.empty() && frame < 1000; ++frame)
            game.world.Step(1 / 60.0);
        ASSERT_FALSE(game.net.open.empty()) << "the client is silent since turn " << i;
        game.net.Answer(200, Damaged(sound, random));
        game.log.clear();
    }
    game.Beat(200, TestServer::Good(R"(["time","onGetServerTime",{"serverTime":1700000000}])"));
    EXPECT_GT(game.restored, 0);
}

}
