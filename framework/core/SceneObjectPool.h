#pragma once
#include "engine/base/Event.h"
#include "engine/scene/SceneManager.h"
#include "framework/core/BaseSettingsAsset.h"
#include <unordered_map>

namespace Bramblewick::SceneObjectPooling {

// What a part of a pooled object implements, and names in COMPONENT, to be as new for the next user.
struct PooledObject {
    virtual void OnGetFromObjectPool() = 0;
    virtual void OnPutIntoObjectPool() = 0;
};

struct PoolRecord {
    std::string key;          // also the name of every clone
    std::string sceneObject;  // path of its template: "match3/Chip"
    int initialNumber = 0;    // idle clones made with the scene
    REFLECT(key, sceneObject, initialNumber)
    RENAMED(sceneObject, "template")
};

// What one scene pools.
class SceneObjectPoolSceneParameters : public BaseSettingsAsset {
public:
    std::vector<PoolRecord> objectList;
    REFLECT(objectList)
};

// Which scene has which of these files.
class SceneObjectPoolParameters : public BaseSettingsAsset {
public:
    struct Item {
        std::string sceneName, resourcePath, assetBundle;
        REFLECT(sceneName, resourcePath, assetBundle)
    };
    std::vector<Item> items;
    REFLECT(items)
};

// Clones of templates for reuse, by key. It lives as long as the game; what is in it belongs to the scene, and is made
// anew with the next one from that scene's list, before its objects wake.
class SceneObjectPool : public Object {
public:
    Event<const std::string&> Initialized;  // with the scene's name: filled for it

    // An active clone with its template's own placement, under the parent. Throws when the key is not registered.
    SceneObject* Get(std::string_view key, SceneObject* parent = nullptr);
    // Registers the template first.
    SceneObject* Get(std::string_view key, const Template& source, SceneObject* parent);
    template <class T> T* Get(std::string_view key, SceneObject* parent = nullptr) {
        return ComponentOf<T>(Get(key, parent));
    }
    template <class T> T* Get(std::string_view key, const Template& source, SceneObject* parent) {
        return ComponentOf<T>(Get(key, source, parent));
    }

    void Put(SceneObject& object);  // what is no clone of the pool is only switched off
    void CreateAndPutIntoPool(std::string_view key, const Template& source);  // one idle clone, when the key is new
    bool HasInstance(std::string_view key) const;                             // an idle one
    bool IsRegistered(std::string_view key) const { return kinds.contains(key); }
    void Dispose(SceneObject& object);  // forgets the clone and its whole key

    void OnInjected() override;

private:
    struct Kind {
        const Template* source = nullptr;
        Ptr<SceneObject> container;
        std::vector<Ptr<SceneObject>> idle;  // somebody may have destroyed one
        int generation = 0;                  // clones of a key that was disposed of are never idle again
    };
    struct ObjectInfo {
        std::string key;
        int generation;
        bool isStored;
    };
    template <class T> static T* ComponentOf(SceneObject* object) { return object->template GetComponent<T>(); }
    void Rebuild(const std::string& scene);
    void Initialize();
    Kind& Register(std::string_view key, const Template& source);
    SceneObject* Create(const std::string& key, Kind& kind);

    Dependency<SceneObjectPoolParameters> parameters{this};
    std::map<std::string, Kind, std::less<>> kinds;
    std::unordered_map<int, ObjectInfo> objects;  // by the clone's instance id
    std::vector<PoolRecord> records;              // of the current scene
    Ptr<SceneObject> root;
    bool isInitialized = false;
    int generations = 0;
};

}

namespace Lodestar {
class Injectables;
}
namespace Bramblewick {
void PoolModule(Lodestar::Injectables& module);
}

namespace Bramblewick {
using SceneObjectPooling::PooledObject;
using SceneObjectPooling::SceneObjectPool;
}
