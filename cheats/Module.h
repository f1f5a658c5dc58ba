#pragma once
#include "framework/core/Injectables.h"

namespace Bramblewick::Cheater {

// Each file in modules/ lists its own.
void EventCheats(Injectables& module);
void FeedbackCheats(Injectables& module);
void LevelCheats(Injectables& module);
void MiscCheats(Injectables& module);
void PlayerCheats(Injectables& module);
void SaveCheats(Injectables& module);
void ServiceCheats(Injectables& module);

}
