#include "match3/mechanics/RoadMechanic.h"
#include "match3/mechanics/FieldModifications.h"
#include "match3/mechanics/Match3GameController.h"

namespace Bramblewick::Match3 {

using namespace FieldModifications;

void RoadMechanic::LockInput(bool lock) {
    level.input.LockInput(lock);
    level.controller->LockSwap(lock);
}

void RoadMechanic::Process() {
    if (swapsCount <= 0)
        return;
    auto& game = *level.controller;
    if (game.IsFieldIdle()) {
        game.LockMechanics(true);
        timing = false;
        --swapsCount;
        level.input.DropSelection();
        for (auto& road : field.Roads) {
            auto& way = road.entries;
            auto n = way.size();
            for (auto k = n - 1; k > 0; --k)
                level.Modify(MoveOnRoadLily{way[k - 1].position, way[k].position});
            level.Modify(MoveOnRoadLily{way[n - 1].position, way[0].position, false});
        }
        if (swapsCount == 0) {
            game.LockMechanics(false);
            LockInput(false);
        }
    } else if (!level.input.ForcelyLocked() && !game.MechanicsLocked()) {
        level.Touch();
        if (!std::exchange(timing, true))
            timer = level.settings.RoadsDelayTicks();
        else
            --timer;
        if (timer < 1) {
            timing = false;
            LockInput(true);
        }
    }
}

}
