#pragma once
// The commands: every change of the board is one of these. The others stand in Boosters.h, AnimalAbilities.h and
// FinalCascade.h.
#include "match3/mechanics/LayerModifications.h"
#include "match3/mechanics/MatchModifications.h"
#include "match3/mechanics/MoveModifications.h"
