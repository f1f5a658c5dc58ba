#pragma once
#include "engine/scene/SceneObject.h"

namespace Engine {

// Places an object by its anchors in its parent's rectangle. A local position that was set by hand since the last
// time is taken over as a shift of the anchored position.
void LayoutRect(SceneObject& object);
// Everything below an object: arrangers from the leaves up, then places from the root down.
void LayoutChildren(SceneObject& object);

}
