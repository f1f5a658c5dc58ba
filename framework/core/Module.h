#pragma once
#include "framework/core/Injectables.h"

namespace Bramblewick { void FrameworkModule(Injectables& module); }
