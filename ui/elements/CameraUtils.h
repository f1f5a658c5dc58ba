#pragma once
#include "engine/base/Math.h"

namespace Engine {
class Canvas;
class SceneObject;
class World;
}

// Between the screen's pixels and places on a canvas. Screen points count from the bottom left.
namespace Bramblewick::CameraUtils {

Engine::Vec2 GetGameSize(Engine::World& world);    // the screen's, in pixels
float PXToDP(Engine::World& world, float pixels);  // as if the screen had 160 dots an inch
Engine::Canvas& MainCanvas(Engine::World& world);  // tagged "MainCanvas"; throws CheckingException when there is none
// A screen point in units of the canvas, from its own point of origin; without a canvas on the main one.
Engine::Vec2 GetCanvasPoint(Engine::World& world, Engine::Vec2 position, Engine::Canvas* canvas = nullptr);
// The same below the invoker's parent: where to put the invoker.
Engine::Vec2 GetCanvasPoint(const Engine::SceneObject& invoker, Engine::Vec2 position);
// Where an object of the world or of a canvas is seen, in pixels.
Engine::Vec2 ScreenPoint(const Engine::SceneObject& object);
// How large a box of the world looks on the main canvas.
Engine::Vec2 BoundsToScreenSize(Engine::World& world, Engine::Vec3 min, Engine::Vec3 max);
// How long a step in the world, such as one cell of a board, looks on the main canvas.
float GetMatchCellSize(Engine::World& world, Engine::Vec3 cellSize);
// Whether a corner of the object's rectangle is on the screen.
bool IsVisible(const Engine::SceneObject& rectangle);

}
