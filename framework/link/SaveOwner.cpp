#include "framework/link/SaveOwner.h"
#include "framework/persistence/Cache.h"

namespace Lodestar {

std::string SaveOwner::NameOf(const std::string& account) const {
    return account.empty() ? "" : Cache::GetFileName(secret + account);
}

bool SaveOwner::Open(const std::string& account) {
    auto name = NameOf(account);
    auto owner = store->GetIfSound<Record>(key);
    bool isAnothers = owner && !owner->account.empty() && owner->account != name;
    if (isAnothers)
        store->SetAside(owner->account);
    // A guest who has signed in brings his own save along: the server says what becomes of it.
    bool isGuests = !isAnothers && owner && owner->account.empty();
    bool isBack = !name.empty() && !isGuests && store->TakeBack(name);
    if (!isBack && (isAnothers || !owner))
        Write(name);
    return isAnothers || isBack;
}

void SaveOwner::Adopt(const std::string& account, const std::function<void(const Storage::Texts&)>& carryOver) {
    auto name = NameOf(account);
    if (auto owner = store->GetIfSound<Record>(key); owner && owner->account == name)
        return;
    if (auto waiting = name.empty() ? Storage::Texts{} : store->ReadAside(name); !waiting.empty()) {
        carryOver(waiting);
        store->DropAside(name);
    }
    Write(name);
}

}
