#pragma once
#include "framework/core/Callback.h"
#include "framework/core/Names.h"
#include <memory>
#include <vector>

namespace Bramblewick::Match3 {

// All who want to be asked before a started level is given up: events whose progress hangs on it.
class ConfirmLoseDialogs {
public:
    // True when it shows a dialog, which later calls either `next` or `cancel`.
    using Confirm = std::function<bool(Callback<> next, Callback<> cancel)>;
    void Add(const Object* owner, Confirm confirm);  // once for each owner
    void Remove(const Object* owner);

    // One after the other. onConfirm: nobody is there to ask, or all dialogs were confirmed; onCancel: one was not;
    // onDefault: nobody had anything to show.
    void Ask(const Object* asker, Callback<> onConfirm, Callback<> onCancel, Callback<> onDefault);

private:
    struct Entry {
        const Object* owner;
        Engine::Life life;
        Confirm confirm;
    };
    struct Round;
    static void Next(const std::shared_ptr<Round>& round);
    std::vector<Entry> entries;
};

}
