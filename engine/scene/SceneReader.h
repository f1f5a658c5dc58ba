#pragma once
#include "engine/scene/SceneManager.h"

namespace Engine {

// Makes scene objects of their descriptions. They sleep until the scene takes them in.
class SceneReader {
public:
    SceneReader(SceneManager& s, std::string source) : scenes(s), file(std::move(source)) {}
    std::unique_ptr<SceneObject> Read(const Json& description);

private:
    std::unique_ptr<SceneObject> Make(const Json& description, const SceneObject* parent);
    void Apply(const Json& description, SceneObject& object);
    void ReadChildren(const Json& list, SceneObject& object);
    void ReadComponent(const Json& value, SceneObject& object, const ComponentType& type, std::size_t index);
    template <class F> void Try(const SceneObject& object, const std::string& member, F&& read);

    SceneManager& scenes;
    std::string file;
};

}
