#include "framework/link/SaveOwner.h"
#include "framework/persistence/Cache.h"

namespace Lodestar {

std::string SaveOwner::NameOf(const std::string& account) const {
    return account.empty() ? guest : Cache::GetFileName(secret + account);
}

std::string SaveOwner::Owner() const {
    auto record = store->GetIfSound<Record>(key);
    return !record ? "" : record->account.empty() ? guest : record->account;
}

bool SaveOwner::IsGuests() const { return Owner() == guest; }

bool SaveOwner::Open(const std::string& account) {
    auto name = NameOf(account), owner = Owner();
    // A guest who has signed in brings his save along, and the player says what becomes of it. But the account's own
    // may wait here.
    if (owner == guest && (name == guest || !Waits(account)))
        return false;
    bool isAnothers = !owner.empty() && owner != name;
    if (isAnothers)
        store->SetAside(owner);
    bool isBack = store->TakeBack(name);
    if (!isBack && owner != name)
        Write(name);
    return isAnothers || isBack;
}

void SaveOwner::Adopt(const std::string& account) {
    if (auto name = NameOf(account); Owner() != name)
        Write(name);
}

void SaveOwner::SetGuestsAside() { store->SetAside(guest); }

}
