#pragma once
#include <string>

namespace Bramblewick {

// The game server on this machine, for as long as the game runs.
class LocalServer {
public:
    // Starts "server", which lies beside this program. It goes on by itself while the game starts.
    LocalServer(const std::string& assetFolder, const std::string& dataFolder);
    ~LocalServer();  // it answers what has begun and ends; also when the game is killed
    LocalServer(const LocalServer&) = delete;
    std::string Url();  // waits until it listens; empty when it can't
private:
    int process = 0, input = -1, output = -1;
    std::string url;
};

}
