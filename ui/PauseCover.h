#pragma once

namespace Bramblewick {

// The level's pause names this in its COMPONENT line. It is as dark as windows are, and gives way to them: they neither
// darken the screen anew nor brighten it when they go.
struct PauseCover {
    virtual bool IsPauseActive() const = 0;

protected:
    ~PauseCover() = default;
};

}
