#pragma once
#include <string>

namespace Lodestar {

struct ServerCopy {
    // The server has confirmed the latest CloudStorage::Save, so that an account's save may go from this device. A
    // guest's never may.
    virtual bool IsWhole() const = 0;
    // A guest's, then: while an account's is played it waits here, and it comes back when he signs out.
    virtual bool IsGuests() const = 0;
    // As a guest he has chosen this account's save once, and has won no level of his own since.
    virtual bool IsLeftFor(const std::string& account) const = 0;
    // This account's save was set aside here, and the server may lack some of it: it comes back with the next start.
    virtual bool Waits(const std::string& account) const = 0;

protected:
    ~ServerCopy() = default;
};

}
