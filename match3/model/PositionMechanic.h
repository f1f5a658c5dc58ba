#pragma once
#include "engine/base/Reflect.h"

namespace Bramblewick::Match3 {

// The ways of being hurt. A hit goes through them in this order, and is used up after the chip and one layer more.
// Chips come before the layers around them, which would close the cell; what spreads before the tile, which would use
// up the hit; honey after the blockers, or a booster would break the honey that it has just made; hidden objects see
// all the rest gone.
enum class PositionMechanic : std::int8_t {
    ColorBottle,
    Explosion,
    BornChip,
    SimpleChip,
    ChipBlocker,
    MovesChip,
    ExtraResource,
    Barrier,
    Chain,
    SuperStone,
    TransparentBush,
    WeakSuperStone,
    Amanita,
    ColorBox,
    Jelly,
    SurpriseBox,
    Lily,
    CellBlocker,
    HoneyChip,
    Container,
    SurpriseWell,
    Obstacle,
    Tile,
    HiddenObjects
};
ENUM(PositionMechanic, ColorBottle, Explosion, BornChip, SimpleChip, ChipBlocker, MovesChip, ExtraResource, Barrier,
    Chain, SuperStone, TransparentBush, WeakSuperStone, Amanita, ColorBox, Jelly, SurpriseBox, Lily, CellBlocker,
    HoneyChip, Container, SurpriseWell, Obstacle, Tile, HiddenObjects)

}
