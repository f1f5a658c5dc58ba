#pragma once
#include "app/TestGame.h"
