/*
 * Fills a cheat page for the local save: freezing it, wiping it, and stepping through stored
 * snapshots to restore one. OnSelect picks a snapshot name, the step row moves that choice through
 * Choose, and the button hands it to Restore. The choice is kept as a name, not as an index, so it
 * is looked up again in the current list at each step.
 */
#include "cheats/CheaterModule.h"
#include "cheats/Module.h"
#include "cheats/Rows.h"
#include "cheats/SaveSnapshots.h"
#include "framework/link/IRpcClient.h"
#include "services/GameBehaviourController.h"

namespace Bramblewick::Cheater {

class SaveCheaterModule : public CheaterModule {
    std::string Name() const override { return "Save"; }
    void OnSelect() override {
        auto names = snapshots->Names();
        // Without snapshots "-1" stands in as the shown text, and Choose then finds nothing to
        // step through.
        selectedSnapshotString = names.empty() ? "-1" : names.back();
    }
    void Activate() override {
        Cheats = {
            {.OnDraw =
                    [this] {
                        if (RowButton(storage->IsFrozen() ? "Unfreeze save" : "Freeze save"))
                            storage->SetFrozen(!storage->IsFrozen());
                    }},
            {"Clear save", [this] { ClearSave(); }},
            {"Clear snapshots", [this] { snapshots->Clear(); }},
            {.OnDraw = [this] { DrawSnapshots(); }},
        };
    }
    void ClearSave() {
        // The order matters: the save is emptied, then the message goes out, and only then does
        // the restart begin.
        clearSave->ClearAll();
        rpc->SendNow(1);  // the server hears it before the game starts anew
        GameBehaviourController::Restart(world(), false);
    }
    void DrawSnapshots() {
        if (int step = StepRow(selectedSnapshotString))
            Choose(step);
        if (RowButton("Set snapshot"))
            snapshots->Restore(selectedSnapshotString);
    }
    void Choose(int step) {
        auto names = snapshots->Names();
        // Must come before the clamp, whose upper bound would be -1 for an empty list.
        if (names.empty())
            return;
        auto at = std::ranges::find(names, selectedSnapshotString) - names.begin();
        bool isKnown = at < std::ssize(names);
        // The ends don't wrap: with three names, a step of +1 from index 2 gives clamp(3, 0, 2) =
        // 2. A name that is no longer listed, as after "Clear snapshots", leads to the first one.
        selectedSnapshotString =
            names[isKnown ? std::size_t(std::clamp<std::ptrdiff_t>(at + step, 0, std::ssize(names) - 1)) : 0];
    }
    std::string selectedSnapshotString;
    Dependency<SaveSnapshots> snapshots{this};
    Dependency<LocalStorage> storage{this};
    Dependency<Lodestar::ClearSave> clearSave{this};
    Dependency<Lodestar::IRpcClient> rpc{this};
};

void SaveCheats(Injectables& module) {
    module.Singleton<SaveSnapshots>();
    module.Record<SaveCheaterModule, CheaterModule>();
}

}
