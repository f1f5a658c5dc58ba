#pragma once
#include <memory>
#include <string>

namespace Server {

struct ServerOptions {
    std::string address = "127.0.0.1";  // whom it listens to; only this machine unless told otherwise
    int port = 0;                       // 0: any free one
    std::string data;                   // folder of its database
    std::string content;                // folder of manifest.json and bundles, served under /content; empty: none
    std::string configuration;          // folder of settings.json and miniEvents.json
    // Bytes: a whole save and the log of a crash fit, their texts grown by a third on the way.
    std::size_t maxRequest = 4u << 20;
    int patience = 20;  // seconds for a whole request to arrive; the game itself gives up after 15
};

class GameServer {
public:
    explicit GameServer(const ServerOptions& options);  // it listens at once; throws std::runtime_error
    ~GameServer();                                      // answers what has begun, and ends
    int Port() const;

    struct Reply {
        int status;
        std::string body;
    };
    // One heartbeat, as the network brings it. Safe from any thread.
    Reply Heartbeat(const std::string& version, const std::string& sessionId, std::string_view form);

private:
    struct Network;
    struct State;
    std::unique_ptr<State> state;
    std::unique_ptr<Network> network;
};

}
