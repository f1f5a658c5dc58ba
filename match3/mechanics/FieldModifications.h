#pragma once
// The commands: every change of the board is one of these. Those of explosions stand in ExplosionMechanic.h, those that
// end a won level in FinalCascade.h.
#include "match3/mechanics/LayerModifications.h"
#include "match3/mechanics/MatchModifications.h"
#include "match3/mechanics/MoveModifications.h"
