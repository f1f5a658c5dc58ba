#include "server/GameServer.h"
#include "engine/net/Http.h"
#include "framework/persistence/TestSaves.h"
#include <benchmark/benchmark.h>
#include <thread>

using namespace Lodestar;

namespace {

struct RunningServer {
    TestFolder folder;
    std::unique_ptr<Server::GameServer> server;
    RunningServer() {
        Server::ServerOptions options;
        options.data = options.configuration = folder.path;
        server = std::make_unique<Server::GameServer>(options);
    }
    HttpResponse Beat(const std::string& player, const std::string& calls) const {
        HttpRequest request;
        request.url =
            "http://127.0.0.1:" + std::to_string(server->Port()) + "/index.php?r=heartbeat/tick&version={1.0.0.0}";
        request.post = true;
        request.contentType = "application/x-www-form-urlencoded";
        request.body = "data={\"invoking\":[" + calls + "],\"session\":[\"auth\",\"loginUser\",{\"localUserId\":\"" +
            player + "\",\"deviceId\":\"d\"}]}";
        return request.Run();
    }
};

void HeartbeatRoundTrip(benchmark::State& state) {
    RunningServer server;
    for (auto _ : state)
        if (server.Beat("a", "[\"time\",\"getServerTime\",{}]").status != 200)
            state.SkipWithError("no answer");
}
BENCHMARK(HeartbeatRoundTrip)->UseRealTime()->Unit(benchmark::kMicrosecond);

// All at the same moment save something of their own and read it back.
void FiveHundredPlayersAtOnce(benchmark::State& state) {
    RunningServer server;
    std::atomic<int> lost = 0;
    int turn = 0;
    for (auto _ : state) {
        ++turn;
        std::vector<std::thread> players;
        for (int i = 0; i < 500; ++i)
            players.emplace_back([&, i] {
                auto name = "player " + std::to_string(i), mark = "turn " + std::to_string(turn) + " of " + name;
                auto put = server.Beat(name,
                    "[\"save\",\"putSave\",{\"data\":{\"farm\":\"" + mark + "\"},\"created\":" + std::to_string(turn) +
                        ",\"deviceId\":\"d\",\"clearBeforePut\":false}]");
                auto get = server.Beat(name, "[\"save\",\"getSave\",{}]");
                if (put.status != 200 || get.body.find(mark) == std::string::npos)
                    ++lost;
            });
        for (auto& player : players)
            player.join();
    }
    state.counters["lost"] = lost.load();
    if (lost)
        state.SkipWithError("answers or saves were lost");
}
BENCHMARK(FiveHundredPlayersAtOnce)->UseRealTime()->Unit(benchmark::kMillisecond)->Iterations(10);

}
