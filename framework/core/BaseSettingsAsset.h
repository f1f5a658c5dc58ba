#pragma once
#include "engine/base/Object.h"
#include "engine/base/Reflect.h"
#include "framework/core/Names.h"
#include <string>
#include <vector>

namespace Engine {
class Template;
}

namespace Bramblewick {

// Base of what designers set: a record with REFLECT, read from assets/resources/PATH.json once it is asked for. Its
// Dependency fields are filled like any object's.
//     class FarmSettings : public BaseSettingsAsset { public: int pens = 3; REFLECT(pens) };
//     module.SingletonAsset<FarmSettings>("GameDesign/FarmSettings");
class BaseSettingsAsset : public Engine::Object {
public:
    struct SceneObjectData {
        std::string id;
        std::string sceneObject;  // path of its template: "ui/ShopWindow"
        REFLECT(id, sceneObject)
        RENAMED(sceneObject, "template")
    };
    // The template of the first entry of this id; nullptr when there is none.
    const Engine::Template* GetSceneObjectFromCollection(
        std::string_view id, const std::vector<SceneObjectData>& entries) const;
};

// The windows and panels of the interface by their ids.
class SceneObjectsContainer : public BaseSettingsAsset {
public:
    std::vector<SceneObjectData> sceneObjects;
    REFLECT(sceneObjects)
    bool Contains(std::string_view id) const { return GetSceneObject(id); }
    const Engine::Template* GetSceneObject(std::string_view id) const {
        return GetSceneObjectFromCollection(id, sceneObjects);
    }
};

}
