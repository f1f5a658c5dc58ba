#pragma once

namespace Engine {

class Painter;
class SceneObject;

// Draws a widget and all below it where they are, once more: over what covers them in their own canvas.
void DrawTree(const SceneObject& object, Painter& painter);

}
