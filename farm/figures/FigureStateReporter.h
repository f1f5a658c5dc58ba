#pragma once
#include "engine/anim/Animator.h"

namespace Bramblewick::Farm {

// Tells the animator's object of everything that a state does.
class FigureStateReporter : public Engine::StateReporter {
public:
    FigureStateReporter() { reportStateEnter = reportStateExit = reportStateFinish = true; }
};

}
