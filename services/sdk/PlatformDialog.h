#pragma once
#include "framework/core/Callback.h"

namespace Bramblewick {

// A question that stands outside the game's windows, as the system's own do. The room of windows offers it.
struct PlatformDialog {
    virtual void Show(const std::string& title, const std::string& message, const std::string& positive,
        const std::string& negative, Callback<bool> onAnswer) = 0;  // all texts as shown
    virtual bool IsShown() const = 0;

protected:
    ~PlatformDialog() = default;
};

}
