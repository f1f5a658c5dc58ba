#pragma once
#include "engine/scene/SceneObject.h"
#include "engine/scene/World.h"
#include <span>

namespace Engine {

// A picture of a scene object with all below it, read from JSON once and cloned at will:
//   {"name":"SystemWindow", "tag":"", "layer":0, "active":true, "position":[0,0,0], "angles":[0,0,0], "scale":[1,1,1],
//    "rect":{"sizeDelta":[800,600]}, "SystemWindow":{"caption":"Title"}, "children":[{"template":"ui/Button",
//    "name":"Close"}]}
// Every other member is a component by its class name, in the order in which it is written; a list of records for
// several of one class. "template" starts from another one: what stands beside it changes or adds to what that one
// says, for components by class and for children by name. A component's "enabled" may be set like its own members.
// What can't be read is logged with file, object and member, and left at its default.
class Template {
public:
    std::string path;                     // of its file, for errors
    std::unique_ptr<SceneObject> object;  // never woken; Instantiate clones it
};

// A scene file holds its roots: {"objects":[{"name":"Camera", …}, …]}. Only one load is under way; a later one replaces
// it. The old scene goes and the new one wakes at the start of a frame, when activation is allowed.
struct SceneLoad {
    std::string name;
    float progress = 0;  // stands at 0.9 while activation is held back; 1 when done
    bool allowActivation = true;
    bool Done() const { return progress >= 1; }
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
    std::shared_ptr<Template> ParseTemplate(std::string_view text, std::string path);  // throws JsonError

    // ---- finding, in the order of creation of the roots, depth first ----
    const std::vector<std::unique_ptr<SceneObject>>& Roots() const { return roots; }
    SceneObject* Find(std::string_view path) const;        // "/Root/Child" or the first object of that name anywhere
    SceneObject* FindWithTag(std::string_view tag) const;  // active ones only
    // Active ones only.
    template <class T> T* FindComponent() const { return static_cast<T*>(FindComponent(&typeId<T>)); }
    void* FindComponent(Key type) const;

    // ---- scenes: one at a time ----
    std::shared_ptr<SceneLoad> LoadAsync(std::string_view name);  // scenes/NAME.json; nullptr when absent or broken
    bool Load(std::string_view name);  // whole before the next frame; false when there is no such scene
    const std::string& ActiveScene() const { return activeScene; }
    bool HasScene(std::string_view name) const;
    Event<const std::string&> onSceneUnloaded, onSceneLoaded;  // each after the change

    // ---- called by World ----
    void ActivateLoaded();
    void FixedUpdate();  // each of the three starts first who is new
    void Update();
    void LateUpdate();
    void DestroyEnded();
    void DestroyAll();

    // Names that scenes and templates may write for layers, as the game lists them.
    std::map<std::string, int, std::less<>> layers{{"Default", 0}};
    std::vector<std::string> folders;  // searched in order for scenes/ and templates/; the first is the built-in
                                       // content (World::assetFolder when none is given)
    // Asked for "templates/ui/Button.json" and the like when no folder has it: content bundles.
    std::function<std::optional<std::string>(const std::string& path)> readElsewhere;

private:
    friend class SceneObject;
    friend class Component;
    friend class SceneReader;
    struct Lists;  // who is to be started, updated and destroyed
    struct Loading;
    std::unique_ptr<SceneObject> NewObject(std::string name);
    std::unique_ptr<SceneObject> Clone(const SceneObject& source);
    SceneObject* Place(std::unique_ptr<SceneObject> made, SceneObject* parent, std::string_view name);
    const Template& ReadTemplate(std::string_view path);  // throws std::exception
    std::string FindFile(std::string_view folder, std::string_view name) const;
    std::optional<std::pair<std::string, std::string>> ReadNamed(std::string_view folder, std::string_view name) const;
    void StartNew();
    void Wake(std::span<Component* const> components);
    void Rest(std::span<Component* const> components);
    void RefreshEnabled(Component& component);
    void DestroyLater(SceneObject& object);
    void DestroyLater(Component& component);
    void Remove(std::span<SceneObject* const> ended);
    std::unique_ptr<Lists> lists;
    std::unique_ptr<Loading> loading;
    std::vector<std::unique_ptr<SceneObject>> roots;
    std::map<std::string, std::shared_ptr<Template>, std::less<>> templates;  // nullptr: being read
    std::string activeScene;
    int lastId = 0;
};

}
