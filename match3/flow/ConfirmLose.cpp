#include "match3/flow/ConfirmLose.h"

namespace Bramblewick::Match3 {

struct ConfirmLoseDialogs::Round {
    const Object* asker;
    std::vector<Entry> entries;
    Callback<> onConfirm, onCancel, onDefault;
    std::size_t next = 0;
    bool anyShown = false;
};

void ConfirmLoseDialogs::Add(const Object* owner, Confirm confirm) {
    Remove(owner);
    entries.push_back({owner, owner->Alive(), std::move(confirm)});
}

void ConfirmLoseDialogs::Remove(const Object* owner) {
    std::erase_if(entries, [&](const Entry& e) { return e.owner == owner || !e.life; });
}

void ConfirmLoseDialogs::Ask(const Object* asker, Callback<> onConfirm, Callback<> onCancel, Callback<> onDefault) {
    if (entries.empty())
        return onConfirm();
    Next(std::make_shared<Round>(asker, entries, std::move(onConfirm), std::move(onCancel), std::move(onDefault)));
}

void ConfirmLoseDialogs::Next(const std::shared_ptr<Round>& round) {
    while (round->next < round->entries.size()) {
        auto& entry = round->entries[round->next++];
        if (entry.life && entry.confirm({round->asker, [round] { Next(round); }}, round->onCancel)) {
            round->anyShown = true;
            return;
        }
    }
    (round->anyShown ? round->onConfirm : round->onDefault)();
}

}
