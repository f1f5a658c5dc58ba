#pragma once
#include "framework/core/Names.h"
#include <cstdint>
#include <string>

namespace Bramblewick {

// Where analytics and placements go: the publisher. Rooms report through Analytics.h.
struct GameReporter {
    virtual void LogEvent(const std::string& name, std::int64_t value, std::int64_t level, const std::string& details1,
        const std::string& details2, const std::string& details3,
        const std::string& additionalDetails) = 0;  // the last is a JSON object
    virtual void LogCustomPlacement(const std::string& placement) = 0;

protected:
    ~GameReporter() = default;
};

// The publisher's pages, and who is signed in with him.
struct PublisherGeneral {
    virtual void ShowSupport() = 0;
    virtual void ShowTerms() = 0;
    virtual void ShowPrivacy() = 0;
    virtual void OpenUrl(const std::string& url) = 0;
    virtual void Update() = 0;                       // the game's page in the store, for a newer version
    virtual bool CanUpdate() const { return true; }  // there is such a page
    virtual void SetUserId(std::int64_t id) = 0;     // of the game's server
    virtual void PresentSignIn() = 0;
    // Empty: nobody is signed in. An id is as good as a password: it is shown and logged nowhere.
    virtual std::string currentSocialId() const = 0;

protected:
    ~PublisherGeneral() = default;
};

}
