#include "match3/mechanics/TeleportMechanic.h"
#include "match3/mechanics/FieldModifications.h"
#include "match3/model/Require.h"

namespace Bramblewick::Match3 {

void TeleportMechanic::Process() {
    for (auto& t : field.Teleports) {
        if (!field.HasCell(t.Entrance()) || !field.Cells[t.Entrance()].IsFallAllowed() ||
            !field.Chips[t.Entrance()].CanFall() || field.Chips[t.Entrance()].Detours >= Chip::maxDetours)
            continue;
        Point exit = t.Exit();
        while (!field.HasCell(exit) && t.exit.direction != Direction::None && exit.x >= -1 && exit.y >= -1 &&
            exit.x <= field.SizeX() && exit.y <= field.SizeY())
            exit = exit.NextPoint(t.exit.direction);
        if (!field.HasCell(exit))
            Fail("There is no exit point for teleport from {0} to {1} in " + Engine::ToText(t.exit.direction) +
                    " direction",
                {t.Entrance(), t.Exit()});
        if (!field.Cells[exit].IsFallAllowed() || field.Chips[exit].Exists())
            continue;
        level.input.DropSelection(t.Entrance());
        level.Modify(FieldModifications::TeleportChip{t.Entrance(), exit});
    }
}

}
