#pragma once
#include "framework/persistence/Storage.h"

namespace Lodestar {

// Whose the save on this device is: the guest's, or an account's. That of an account goes aside when somebody else
// plays, for it may hold what the server never got, and comes back with him. Accounts are known by digests.
class SaveOwner {
public:
    void Start(LocalStorage& localStore, std::string salt) {
        store = &localStore;
        secret = std::move(salt);
    }
    // Who plays; empty: the guest. Before anybody has read the save. True: another one is here now.
    bool Open(const std::string& account);
    // The save that is here is his from now on. What still waits under his name goes; carryOver sees it before.
    void Adopt(const std::string& account, const std::function<void(const Storage::Texts&)>& carryOver);
    // The server's copy of his save comes; what waits under his name is judged at the next start.
    void Expect(const std::string& account) { Write(NameOf(account)); }

private:
    struct Record {
        std::string account;
        REFLECT(account)
    };
    static constexpr const char* key = "owner";
    std::string NameOf(const std::string& account) const;
    void Write(const std::string& name) { store->Put(key, Record{name}); }
    LocalStorage* store = nullptr;
    std::string secret;
};

}
