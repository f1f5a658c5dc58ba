#pragma once
#include "engine/base/Reflect.h"
#include "framework/core/Names.h"
#include <string>
#include <vector>

// The settings with which the program starts: assets/resources/config.json.
namespace Lodestar {

struct CoreConfig {
    std::vector<std::string> AppNamespaces;  // whose classes are registered, besides Lodestar's own: "Bramblewick"
    bool LoggingEnabled = false;
    int LoggingTruncateLength = 1000;  // characters of a message
    REFLECT(AppNamespaces, LoggingEnabled, LoggingTruncateLength)
};
struct VersionConfig {
    std::string currentVersion;  // of this client: four numbers
    REFLECT(currentVersion)
};
struct HttpRpcClientConfig {
    std::vector<std::string> allowedServerComponents;  // until the server sends its own list
    bool silenceMode = false;                          // never sends; login and cloud save count as ready at once
    std::string serverUrl;
    int period = 0;          // seconds between heartbeats
    int requestTimeout = 0;  // seconds
    int startTimeout = 0;    // seconds that a player who has a save waits for the server; 0: as long as any request
    REFLECT(allowedServerComponents, silenceMode, serverUrl, period, requestTimeout, startTimeout)
};
struct AssetBundleLoaderConfig {
    std::string contentUrl;
    REFLECT(contentUrl)
};
struct LocalStorageConfig {
    bool encryptionEnabled = false;
    std::string keySalt;
    REFLECT(encryptionEnabled, keySalt)
};

struct Config {
    VersionConfig Version;
    CoreConfig Core;
    HttpRpcClientConfig MainHttpRpcClient;
    AssetBundleLoaderConfig AssetBundleLoader;
    LocalStorageConfig Storage;
    REFLECT(Version, Core, MainHttpRpcClient, AssetBundleLoader, Storage)
};

}

namespace Bramblewick::App {

struct Config : Lodestar::Config {
    bool developerMode = false;  // cheats, frame counter, and exceptions don't end the game
    REFLECT_WITH(Lodestar::Config, developerMode)
};

}
