#include "framework/link/JsonRpcProtocol.h"
#include "framework/link/MiniEventComponent.h"
#include "framework/link/TestServer.h"
#include "framework/link/Time.h"
#include "framework/link/Version.h"
#include <gmock/gmock.h>

using namespace Lodestar;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::Not;

namespace {

int Count(const std::string& text, std::string_view part) {
    int count = 0;
    for (auto at = text.find(part); at != text.npos; at = text.find(part, at + 1))
        ++count;
    return count;
}
const std::string kicked = R"({"errorLevel":2,"message":"Kicked by others","callstack":"","file":"","line":0})";

TEST(HttpRpcClient, SendsNothingBeforeTheLoginAndThenAllAtOnce) {
    TestServer game({}, false);
    game.Rpc().SendImmediately("user", "updateUserName", std::string("a"));
    game.Run(20);
    EXPECT_EQ(game.net.sent, 0);
    game.Get<Auth>().Login("token");
    game.world.Step(1 / 60.0);
    ASSERT_EQ(game.net.open.size(), 1u);
    EXPECT_EQ(game.net.open[0].url, "http://server/index.php?r=heartbeat/tick&version={1.0.0.0}");
    auto data = game.net.open[0].data;
    EXPECT_THAT(data, HasSubstr(R"(["time","getServerTime",{}],["save","getSave",{}])"));
    EXPECT_THAT(data, HasSubstr(R"("session":["auth","loginUser",{"localUserId":"token","deviceId":")"));
    EXPECT_THAT(data, Not(HasSubstr("\"userId\"")));
    EXPECT_THAT(game.Log(), Not(HasSubstr("localUserId\\\":\\\"token")));
}

TEST(HttpRpcClient, ThreeRetriesAndThenOffline) {
    struct Case {
        const char* name;
        int status;
        std::string body, error;
        int beats;
    } cases[] = {
        {"no answer", 306, "", "ServerInternalError", 4},
        {"an error of the server", 500, "<html>", "ServerInternalError", 4},
        {"refused", 403, "", "ServerUnavailableError", 4},
        {"outdated", 410, "", "VersionOutdatedError", 4},
        {"overloaded", 503, "", "ServerTemporaryUnavailableError", 1},
        {"critical", 200, TestServer::Good("", 2), "ServerInvocationError", 4},
        {"half an answer", 200, R"({"result":[["time","onGetSer)", "ServerInternalError", 4},
        {"without a result", 200, R"({"errorLevel":0})", "ServerInternalError", 4},
        {"an unknown component", 200,
            TestServer::Good(R"(["minievent","onGetCurrent",{"events":[]}],["farm","burn",{}])"), "ServerInternalError",
            4},
        {"nonsense", 200, std::string(2 << 20, '['), "ServerInternalError", 4},
    };
    for (auto& c : cases) {
        SCOPED_TRACE(c.name);
        TestServer game;
        for (int i = 0; i < c.beats; ++i) {
            EXPECT_EQ(game.lost, 0);
            game.world.Step(1 / 60.0);  // each retry leaves at once
            ASSERT_EQ(game.net.open.size(), 1u) << i;
            game.net.Answer(c.status, c.body);
        }
        EXPECT_EQ(game.lost, 1);
        EXPECT_EQ(game.errors, std::vector<std::string>(std::size_t(c.beats), c.error));
        EXPECT_FALSE(game.Get<MiniEventsInfo>().Current());  // none of such an answer's calls runs
        EXPECT_EQ(game.Get<Version>().VersionOutdated(), c.status == 410);
        game.world.Step(1 / 60.0);
        EXPECT_TRUE(game.net.open.empty());  // now at the usual times
        EXPECT_THAT(game.Beat(), HasSubstr("loginUser"));
        EXPECT_EQ(game.restored, 1);
    }
}

TEST(HttpRpcClient, GoodAnswersDontGiveRetriesBack) {
    TestServer game;
    for (int i = 0; i < 4; ++i) {
        EXPECT_EQ(game.lost, 0);
        game.Beat(500, "");
        game.Beat();
        game.Rpc().SendImmediately("user", "updateUserName", std::string());
    }
    EXPECT_EQ(game.lost, 1);
}

TEST(HttpRpcClient, ALateAnswerSendsItsCallsAgainWithTheNextHeartbeat) {
    TestServer game;
    game.Rpc().Send("user", "updateUserName", std::string("Ann"));
    game.world.Step(1 / 60.0);
    auto first = game.net.open.at(0).data;
    game.Run(5.1);  // nobody answers
    EXPECT_EQ(game.lost, 1);
    EXPECT_THAT(game.errors, ElementsAre("ServerUnavailableError"));
    auto second = game.Beat();
    EXPECT_THAT(second, HasSubstr("updateUserName"));
    EXPECT_EQ(Count(second, "getServerTime"), 1);  // failures don't multiply the questions
    EXPECT_EQ(Count(second, "getSave"), 1);
    EXPECT_EQ(game.restored, 1);
}

TEST(HttpRpcClient, HearsOfOtherDevicesWhileALevelIsPaused) {
    TestServer game;
    game.Beat(200, TestServer::Good(R"(["time","onGetServerTime",{"serverTime":1700000000}])"));
    game.world.scheduler.SetTimeScale(0);
    game.Run(11);
    EXPECT_EQ(game.net.open.size(), 1u);
}

TEST(HttpRpcClient, EachAnswerAsksForTheTimeOnceWhateverFails) {
    TestServer game;
    for (int i = 0; i < 6; ++i) {
        auto sent = game.Beat(200,
            TestServer::Good(
                R"(["auth","noSuchMethod",{}],["time","onGetServerTime",{"serverTime":1700000000}],["auth","another",{}])"));
        EXPECT_EQ(Count(sent, "getServerTime"), 1);
    }
    EXPECT_NEAR(double(game.Get<Time>().Timestamp()), 1700000000, 2);
    EXPECT_EQ(game.errors.size(), 12u);
    EXPECT_EQ(game.errors[0], "InvalidOperationException");
}

TEST(HttpRpcClient, WhoIsKickedStaysPausedUntilThePlayerConfirms) {
    TestServer game;
    game.Rpc().OnSessionConflict.Add(&game.core, [&] { game.Rpc().Paused = true; });
    game.Beat(200, TestServer::Good("", 0, kicked));
    EXPECT_FALSE(game.Rpc().Paused);  // an answer without a level has no errors
    game.Rpc().Send("user", "updateUserName", std::string());
    game.Beat(200, TestServer::Good(R"(["auth","onLogin",{"userId":"7"}])", 2, kicked));
    EXPECT_FALSE(game.Get<LoginInfo>().UserId() == "7");
    EXPECT_TRUE(game.Rpc().Paused);
    game.Run(30);
    EXPECT_EQ(game.net.sent, 2);
}

// Otherwise an event that runs looks as if it were over on a device whose clock is ahead, and its progress goes.
TEST(MiniEvents, AreReadByTheServersClockAlsoAfterALostHeartbeat) {
    for (std::int32_t now : {1'200'000'000, 2'100'000'000})  // the device's clock is years ahead, or behind
        for (std::string lost : {"nothing", "the first question for the time", "both questions"}) {
            TestServer game;
            std::int64_t read = 0;
            auto& events = game.Get<MiniEventsInfo>();
            events.eventsUpdated.Add(&game.core, [&] { read = game.Get<Time>().Timestamp(); });
            if (lost == "the first question for the time")
                game.world.Step(1 / 60.0);
            events.UpdateEvents();
            if (lost == "both questions")
                game.world.Step(1 / 60.0);
            if (lost != "nothing")
                game.net.Answer(500, "");
            game.world.Step(1 / 60.0);
            auto asked = game.net.open.at(0).data;
            std::string time = R"(["time","onGetServerTime",{"serverTime":)" + std::to_string(now) + "}]",
                        schedule = R"(["minievent","onGetCurrent",{"events":[],"next":null}])";
            bool isTimeFirst = asked.find("getServerTime") < asked.find("getCurrent");
            game.net.Answer(200, TestServer::Good(isTimeFirst ? time + "," + schedule : schedule + "," + time));
            EXPECT_EQ(read, now) << lost;
        }
}

TEST(HttpRpcClient, OnlyAllowedCallsTravel) {
    TestServer game;
    game.Rpc().Send("bank", "rob", std::string());
    EXPECT_THAT(game.Beat(), Not(HasSubstr("rob")));
    EXPECT_THAT(game.Log(), HasSubstr("warning: Not allowed invocation =bank"));
}

TEST(HttpRpcClient, TheSessionIsPartOfTheAddressOnce) {
    TestServer game;
    auto session = [&](const char* id) {
        game.Beat(200,
            TestServer::Good(std::string(R"(["client","setSessionInfo",{"sessionId":)") + id +
                R"(,"conflictDevices":false,"serverComponentNames":["time"]}],["time","onGetServerTime",{"serverTime":1}])"));
        game.Run(10);
        return game.net.open.at(0).url.substr(
            std::string("http://server/index.php?r=heartbeat/tick&version={1.0.0.0}").size());
    };
    EXPECT_EQ(session("\"a&b=c\""), "&beSessionID=a%26b%3Dc");
    EXPECT_EQ(session("\"second\""), "&beSessionID=second");
    EXPECT_EQ(session("null"), "");
}

TEST(JsonRpcProtocol, TextsTravelInAFormAsTheyAre) {
    JsonText text = JsonText::Of(std::string("a&b+c%20%2B \"\\ 1\n\xF0\x9F\x90\xAE"));
    auto message = JsonRpcProtocol::ToMessageFormatedForPhp(
        {{"user", "x", text}, {"save", "putSave", {R"({"n":1E+20,"t":"%2B"})"}}}, {"auth", "loginUser", {"{}"}});
    EXPECT_EQ(message,
        R"({"invoking":[["user","x","a\u0026b\u002bc\u002520\u00252B \"\\ 1\n\ud83d\udc2e"],["save","putSave",{"n":1E20,"t":"%2B"}]],"session":["auth","loginUser",{}]})");
}

TEST(Log, HidesWhatIsSecretInWholeAndBrokenTexts) {
    EXPECT_EQ(WithoutSecrets(R"({"a":[1,{"userId":"x\"y","level":3}],"save":{"farm":"{\"a\":1}"},"deviceId":null})"),
        R"({"a":[1,{"userId":"...","level":3}],"save":"...","deviceId":"..."})");
    EXPECT_EQ(WithoutSecrets(R"({"userId":"abc)"), R"({"userId":"...")");
    EXPECT_EQ(WithoutSecrets("<html>token"), "(11 bytes that are no JSON)");
}

}
