#include "framework/core/CrashPolicy.h"
#include "engine/base/Files.h"
#include "framework/core/TestCore.h"
#include <filesystem>
#include <gmock/gmock.h>
#include <unistd.h>

namespace Bramblewick::CrashTests {

struct Server : Object, LogSender, ConnectionState {
    bool online = true;
    std::string log;
    std::function<void(bool)> answer;
    void SendLog(const std::string& text, std::function<void(bool)> onComplete) override {
        log = text;
        answer = std::move(onComplete);
    }
    bool HasConnection() const override { return online; }
};

class CrashPolicy : public testing::Test {
protected:
    bool developer = false;
    Lodestar::TestCore game{{[](Injectables& m) { m.Singleton<Server, Server, LogSender, ConnectionState>(); }},
        [this](App::Config& c) { c.developerMode = developer; }};
    std::string folder = std::filesystem::temp_directory_path() / ("crash-" + std::to_string(::getpid()));
    void SetUp() override {
        std::filesystem::create_directories(folder);
        game.world.dataFolder = folder;
    }
    void TearDown() override { std::filesystem::remove_all(folder); }
    void Throw() { game.world.journal.Exception("update", std::make_exception_ptr(std::runtime_error("a <b> broke"))); }
    bool Written() { return std::filesystem::exists(folder + "/tmplog.html"); }
};

TEST_F(CrashPolicy, BeforeTheStartAndOfflineItQuitsAtOnce) {
    auto& listener = ExceptionListener::WarmUp(game.world);
    game.world.journal.Write(Severity::Error, "only an error");
    EXPECT_FALSE(game.world.quitRequested);
    Throw();
    EXPECT_TRUE(game.world.quitRequested);
    game.world.quitRequested = false;
    listener.BuildUp();
    game.Get<Server>().online = false;
    Throw();
    EXPECT_TRUE(game.world.quitRequested);
    EXPECT_THAT(game.Get<Server>().log, testing::HasSubstr("a &lt;b&gt; broke"));  // kept by the sender
    EXPECT_FALSE(Written());
}

TEST_F(CrashPolicy, OnlineTheLogGoesOutFirstEvenWhenPaused) {
    ExceptionListener::WarmUp(game.world).BuildUp();
    game.world.scheduler.SetTimeScale(0);
    Throw();
    game.Run(0.5);
    Throw();  // a second one starts no second report
    EXPECT_FALSE(game.world.quitRequested);
    game.Run(0.6);
    auto& server = game.Get<Server>();
    EXPECT_THAT(server.log, testing::HasSubstr("a &lt;b&gt; broke"));
    EXPECT_FALSE(game.world.quitRequested);
    game.Run(1);  // no answer comes
    EXPECT_TRUE(game.world.quitRequested);
}

TEST_F(CrashPolicy, DevelopersGoOn) {
    developer = true;
    ExceptionListener::WarmUp(game.world).BuildUp();
    Throw();
    game.Run(3);
    EXPECT_FALSE(game.world.quitRequested);
}

}
