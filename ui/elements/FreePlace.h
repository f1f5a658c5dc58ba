#pragma once
#include "engine/base/Math.h"
#include <vector>

namespace Engine {
class Canvas;
class SceneObject;
}

namespace Bramblewick {

// Finds room for what speaks of something - words, an arrow, a balloon - so that it hides neither that nor anything
// else that is read or touched. Rectangles are in the screen's pixels.
//     FreePlace room(*balloon);
//     room.kept = {light};
//     room.minded = FreePlace::Things(*Canvas::Of(*balloon));
//     Vec2 place = room.Near(wanted, body).place;
class FreePlace {
public:
    explicit FreePlace(const Engine::SceneObject& speaker);  // which lies on a canvas

    std::vector<Engine::Rect> kept;     // never hidden if there is any room at all
    std::vector<Engine::Rect> touched;  // buttons, with them the way out: hidden only to spare what is kept
    std::vector<Engine::Rect> minded;   // better not hidden
    struct Found {
        Engine::Vec2 place{0, 0};
        float cost = 0;
    };
    // body: round its place. The nearest place to the wanted one that hides the least and lies on the screen.
    Found Near(Engine::Vec2 wanted, Engine::Rect body) const;
    float Cost(Engine::Rect body) const;  // how much it would hide, or stick out of the screen; 0: nothing

    // What is seen on all canvases but this one, from this order on. Covers: with the frames, for what lies below them.
    enum class Kind { All, Covers, Buttons, Words };
    static std::vector<Engine::Rect> Things(const Engine::Canvas& but, Kind kind = Kind::All, int lowest = -1000);
    // All that is drawn at an object and below it, in its own coordinates: more than its rectangle where a badge sticks
    // out. Without its own scale, which may just grow from nothing.
    static Engine::Rect Drawn(const Engine::SceneObject& object);
    // Radius of a circle round the same, taken for round things: a button with its badges.
    static float Reach(const Engine::SceneObject& object, Engine::Vec2 middle);

private:
    Engine::Rect screen;
    float unit = 1;  // of the canvas, in pixels
};

float Overlap(const Engine::Rect& a, const Engine::Rect& b);  // their common area

}
