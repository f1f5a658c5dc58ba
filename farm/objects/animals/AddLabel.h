#pragma once

namespace Engine {
class SceneObject;
class Template;
}
namespace Bramblewick::Farm {

// Makes one of the labels of the scene's canvas "Labels", which comes with the first. Its FollowsWorld keeps it over
// that object, and it goes with it.
Engine::SceneObject* AddLabel(const Engine::Template& source, Engine::SceneObject& over);

}
