#pragma once
#include "framework/persistence/Storage.h"

namespace Lodestar {

// Whose the save on this device is: the guest's, or an account's. It goes aside when somebody else plays, for it may
// hold what the server never got, and comes back with him. Accounts are known by digests.
class SaveOwner {
public:
    void Start(LocalStorage& localStore, std::string salt) {
        store = &localStore;
        secret = std::move(salt);
    }
    // Who plays; empty: the guest. Before anybody has read the save. True: another one is here now.
    bool Open(const std::string& account);
    bool IsGuests() const;
    // The save that is here is his from now on.
    void Adopt(const std::string& account);
    // An empty save begins, or the server's copy comes.
    void Expect(const std::string& account) { Write(NameOf(account)); }
    void SetGuestsAside();  // nothing is stored then

    bool Waits(const std::string& account) const { return store->HasAside(NameOf(account)); }
    std::string NameOf(const std::string& account) const;

private:
    struct Record {
        std::string account;  // empty: the guest
        REFLECT(account)
    };
    static constexpr const char *key = "owner", *guest = "guest";
    std::string Owner() const;  // by name; empty: nobody's yet
    void Write(const std::string& name) { store->Put(key, Record{name == guest ? "" : name}); }
    LocalStorage* store = nullptr;
    std::string secret;
};

}
