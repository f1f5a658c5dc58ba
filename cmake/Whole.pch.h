// What builds that compile a room as one see first: what most rooms use, too. The working build doesn't, and so finds
// a file that lacks an include.
#pragma once
#include "engine/anim/Animator.h"
#include "engine/anim/Tween.h"
#include "engine/assets/Assets.h"
#include "engine/base/Base.pch.h"
#include "engine/ui/Widgets.h"
#include "framework/core/Core.h"
#include "framework/core/SceneLoader.h"
#include "framework/core/SceneObjectPool.h"
#include "framework/persistence/DataController.h"
#include "text/Strings.h"
