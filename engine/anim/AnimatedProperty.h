#pragma once
#include "engine/scene/SceneObject.h"

namespace Engine {

// One number or text of a scene object or a component, found by the names that clips use.
class AnimatedProperty {
public:
    // Throws std::runtime_error.
    static AnimatedProperty Find(SceneObject& root, const std::string& path, const std::string& name);
    bool IsText() const { return kind == Custom; }
    bool IsSwitch() const { return kind == Active || kind == Bool; }
    float Read() const;
    void Write(float value);
    std::string ReadText() const;
    void WriteText(const std::string& value);

private:
    enum Kind : std::uint8_t {
        Nothing,
        Position,
        Angles,
        Scale,
        WholeScale,
        Anchored,
        Size,
        Active,
        Number,
        Whole,
        Bool,
        Custom
    } kind = Nothing;
    int axis = 0;
    Ptr<SceneObject> object;
    Ptr<Component> component;
    void* data = nullptr;
    const Type* type = nullptr;
    void Take(const Type& of, void* at, std::string_view rest);
};

}
