#pragma once

namespace Lodestar {

struct ServerCopy {
    // The server has confirmed the latest CloudStorage::Save, so that an account's save may go from this device. A
    // guest's never may.
    virtual bool IsWhole() const = 0;

protected:
    ~ServerCopy() = default;
};

}
