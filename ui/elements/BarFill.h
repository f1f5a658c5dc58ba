#pragma once
#include "engine/ui/Widgets.h"

namespace Bramblewick {

// Fills a bar with round ends from the left: its picture is anchored to all of its track.
void FillBar(Engine::Image& bar, float part);

}
