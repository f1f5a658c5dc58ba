#pragma once
#include "engine/base/Event.h"
#include "framework/core/Names.h"
#include <optional>
#include <string>

namespace Lodestar {

class Version {
public:
    virtual const std::string& CurrentVersion() const = 0;                // of this client
    virtual const std::optional<std::string>& ServerVersion() const = 0;  // once the server has answered
    virtual bool NewVersionAvailable() const = 0;
    virtual bool VersionOutdated() const = 0;  // the server no longer serves this client
    virtual bool Changed() const = 0;          // the save was last played with another version
    Engine::Event<> LoadingComplete;           // the server's version has arrived
protected:
    ~Version() = default;
};

}

namespace Bramblewick {
using Lodestar::Version;
}
