#pragma once
#include "engine/scene/SceneObject.h"
#include "engine/scene/World.h"

namespace Engine {

// A picture of a scene object with all below it, read from JSON once and cloned at will:
//   {"name":"SystemWindow", "tag":"", "layer":0, "active":true, "position":[0,0,0], "angles":[0,0,0], "scale":[1,1,1],
//    "rect":{"sizeDelta":[800,600]}, "SystemWindow":{"caption":"Title"}, "children":[{"template":"ui/Button", "name":"Close"}]}
// Every other member is a component by its class name, in the order in which it is written. "template" starts from
// another one; what stands beside it replaces or adds to what that one says.
class Template {
public:
    std::string path;                           // of its file, for errors
    Json description;
};

// An asynchronous scene load. The old scene goes and the new one wakes only when activation is allowed.
struct SceneLoad {
    std::string name;
    float progress = 0;                         // stands at 0.9 while activation is held back; 1 when done
    bool allowActivation = true;
};

class SceneManager : public Object {
public:
    explicit SceneManager(World& world);
    ~SceneManager();

    // ---- objects ----
    SceneObject* Create(std::string name, SceneObject* parent = nullptr);
    // A clone under the parent with the template's own local placement, named after the template unless given a name.
    SceneObject* Instantiate(const Template& source, SceneObject* parent = nullptr, std::string_view name = {});
    // A clone of a living object with all below it; reflected members are copied, links find the clone's own objects.
    SceneObject* Instantiate(const SceneObject& source, SceneObject* parent = nullptr, std::string_view name = {});
    // "ui/Button" -> assets/…/templates/ui/Button.json, read once; nullptr with one clear line when absent or broken.
    const Template* FindTemplate(std::string_view path);
    std::shared_ptr<Template> ParseTemplate(std::string_view text, std::string path);         // throws JsonError

    // ---- finding, in the order of creation of the roots, depth first ----
    const std::vector<std::unique_ptr<SceneObject>>& Roots() const { return roots; }
    SceneObject* Find(std::string_view path) const;             // "/Root/Child" or the first object of that name anywhere
    SceneObject* FindWithTag(std::string_view tag) const;       // active ones only
    template<class T> T* FindComponent() const { return static_cast<T*>(FindComponent(&typeId<T>)); }     // active ones only
    void* FindComponent(Key type) const;

    // ---- scenes: one at a time ----
    std::shared_ptr<SceneLoad> LoadAsync(std::string_view name);        // assets/…/scenes/NAME.json
    void Load(std::string_view name);           // at once, at the end of this frame's updates
    const std::string& ActiveScene() const { return activeScene; }
    bool HasScene(std::string_view name) const;
    Event<const std::string&> onSceneUnloaded, onSceneLoaded;          // each after the change

    // ---- called by World::Step ----
    void StartNew();
    void Update();
    void FixedUpdate();
    void LateUpdate();
    void ActivateLoaded();
    void DestroyEnded();
    void DestroyAll();

    std::vector<std::string> folders;           // searched in order for scenes/ and templates/; the first is the built-in content

private:
    friend class SceneObject;  friend class Component;
    struct Lists;                               // who is to be started, updated and destroyed
    std::unique_ptr<Lists> lists;
    std::vector<std::unique_ptr<SceneObject>> roots;
    std::map<std::string, std::shared_ptr<Template>, std::less<>> templates;
    std::string activeScene;
    int lastId = 0;
};

}
