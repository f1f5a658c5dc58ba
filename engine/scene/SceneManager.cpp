#include "engine/scene/SceneManager.h"
#include "engine/base/Files.h"
#include "engine/scene/CopyValue.h"
#include "engine/scene/SceneReader.h"
#include <algorithm>
#include <filesystem>
#include <set>

namespace Engine {

enum Hook { Starting, Updating, LateUpdating, FixedUpdating };

struct SceneManager::Lists {
    // In order of entering; who leaves makes a gap, so that all may come and go while they are called.
    struct List {
        std::vector<Component*> items;
        std::size_t gaps = 0;
    };
    List hooks[4];
    std::vector<Ptr<SceneObject>> endingObjects;
    std::vector<Ptr<Component>> endingComponents;
    // Ended; freed when the frame is over, so that whoever is being called now stands on firm ground.
    std::vector<std::unique_ptr<SceneObject>> deadObjects;
    std::vector<std::unique_ptr<Component>> deadComponents;

    void Add(Component& c, Hook hook) {
        auto& list = hooks[hook].items;
        if (c.places[hook] >= 0)
            return;
        c.places[hook] = int(list.size());
        list.push_back(&c);
    }
    void Take(Component& c, Hook hook) {
        int& place = c.places[hook];
        if (place < 0)
            return;
        hooks[hook].items[place] = nullptr;
        ++hooks[hook].gaps;
        place = -1;
    }
    void Enter(Component& c) {
        if (!c.started)
            return Add(c, Starting);
        if (c.type->updates)
            Add(c, Updating);
        if (c.type->lateUpdates)
            Add(c, LateUpdating);
        if (c.type->fixedUpdates)
            Add(c, FixedUpdating);
    }
    void Leave(Component& c) {
        for (int hook = 0; hook < 4; ++hook)
            Take(c, Hook(hook));
    }
    template <class F> void Each(Hook hook, F&& call) {
        auto& list = hooks[hook];
        if (std::exchange(list.gaps, 0)) {
            std::erase(list.items, nullptr);
            for (std::size_t i = 0; i < list.items.size(); ++i)
                list.items[i]->places[hook] = int(i);
        }
        for (std::size_t i = 0, count = list.items.size(); i < count; ++i)
            if (auto* c = list.items[i])
                call(*c);
    }
};

struct SceneManager::Loading {
    std::shared_ptr<SceneLoad> load;
    std::string file;
    Json objects;
    std::vector<std::unique_ptr<SceneObject>> made;
    std::size_t next = 0;
    bool atOnce = false;
};

SceneManager::SceneManager(World& world) : lists(std::make_unique<Lists>()) { SetWorld(world); }
SceneManager::~SceneManager() = default;

static void Fail(Component& c, const char* where) {
    c.world().journal.Exception((std::string(c.GetType().name) + '.' + where + " of " + c.object().FullPath()).c_str(),
        std::current_exception());
}
static bool Call(Component& c, void (Component::*hook)(), const char* name) {
    try {
        (c.*hook)();
        return true;
    } catch (...) {
        Fail(c, name);
        return false;
    }
}

// ---- Waking and resting. Hooks may change the tree, so each step looks again at who still is concerned. ----
void SceneManager::Wake(std::span<Component* const> components) {
    for (auto* c : components) {
        if (c->filled || !c->owner->effective)
            continue;
        c->filled = true;
        try {
            for (auto& m : c->type->linkHolders)
                BindLinks(m.type(), reinterpret_cast<char*>(c) + m.offset, *c);
            if (world().injector)
                world().injector->BuildUp(*c);
            c->BindFields();
        } catch (...) {
            c->filled = c->enabled = false;  // tried again when its object is next activated
            Fail(*c, "fields");
        }
    }
    for (auto* c : components) {
        if (!c->filled || c->awake || !c->owner->effective)
            continue;
        c->awake = true;
        if (!Call(*c, &Component::OnAwake, "OnAwake"))
            c->enabled = false;
    }
    for (auto* c : components)
        RefreshEnabled(*c);
}

void SceneManager::Rest(std::span<Component* const> components) {
    for (auto* c : components) {
        RefreshEnabled(*c);
        if (!c->owner->effective)
            c->StopAllRoutines();
    }
}

void SceneManager::RefreshEnabled(Component& c) {
    bool now = c.enabled && c.awake && c.owner->effective && !c.gone;
    if (now == c.active)
        return;
    c.active = now;
    if (now) {
        lists->Enter(c);
        Call(c, &Component::OnEnable, "OnEnable");
    } else {
        lists->Leave(c);
        Call(c, &Component::OnDisable, "OnDisable");
    }
}

// ---- The frame ----
void SceneManager::StartNew() {
    lists->Each(Starting, [this](Component& c) {
        lists->Take(c, Starting);
        c.started = true;
        lists->Enter(c);
        Call(c, &Component::OnStart, "OnStart");
    });
}
void SceneManager::Update() {
    StartNew();
    lists->Each(Updating, [](Component& c) { Call(c, &Component::OnUpdate, "OnUpdate"); });
}
void SceneManager::LateUpdate() {
    StartNew();
    lists->Each(LateUpdating, [](Component& c) { Call(c, &Component::OnLateUpdate, "OnLateUpdate"); });
}
void SceneManager::FixedUpdate() {
    StartNew();
    lists->Each(FixedUpdating, [](Component& c) { Call(c, &Component::OnFixedUpdate, "OnFixedUpdate"); });
}

// ---- The end of objects ----
void SceneManager::DestroyLater(SceneObject& object) { lists->endingObjects.push_back(&object); }
void SceneManager::DestroyLater(Component& component) { lists->endingComponents.push_back(&component); }

static void EachComponent(SceneObject& top, std::vector<Component*>& all) {
    for (auto& part : top.components())
        all.push_back(part.get());
    for (auto& child : top.children())
        EachComponent(*child, all);
}
template <class F> static void EachObject(SceneObject& top, F&& visit) {
    visit(top);
    for (auto& child : top.children())
        EachObject(*child, visit);
}

void SceneManager::Remove(std::span<SceneObject* const> ended) {
    std::vector<Component*> parts;
    for (auto* top : ended) {
        if (top->gone)
            continue;  // below another one of the list
        EachComponent(*top, parts);
        EachObject(*top, [](SceneObject& o) {
            o.gone = true;
            o.effective = false;
        });
    }
    for (auto* c : parts)
        RefreshEnabled(*c);
    for (auto* c : parts) {
        if (std::exchange(c->gone, true) || !c->awake)
            continue;
        Call(*c, &Component::OnDestroy, "OnDestroy");
    }
    std::set<SceneObject*> parents;
    for (auto* top : ended) {
        EachObject(*top, [](SceneObject& o) {
            for (auto& part : o.parts) {
                part->gone = true;
                part->End();
            }
            o.gone = o.destroyed = true;
            o.End();
        });
        if (!top->up || !top->up->gone)
            parents.insert(top->up);
    }
    for (auto* parent : parents) {
        auto& siblings = parent ? parent->down : roots;
        for (auto& o : siblings)
            if (o->gone)
                lists->deadObjects.push_back(std::move(o));
        std::erase(siblings, nullptr);
    }
}

void SceneManager::DestroyEnded() {
    for (auto& part : std::exchange(lists->endingComponents, {})) {
        if (!part || part->gone)
            continue;
        auto& c = *part;
        c.gone = true;
        RefreshEnabled(c);
        if (c.awake)
            Call(c, &Component::OnDestroy, "OnDestroy");
        c.End();
        auto& siblings = c.owner->parts;
        auto at = std::find_if(siblings.begin(), siblings.end(), [&](auto& p) { return p.get() == &c; });
        if (at == siblings.end())
            continue;
        lists->deadComponents.push_back(std::move(*at));
        siblings.erase(at);
    }
    std::vector<SceneObject*> ended;
    for (auto& object : std::exchange(lists->endingObjects, {}))
        if (object)
            ended.push_back(object.get());
    if (!ended.empty())
        Remove(ended);
    lists->deadComponents.clear();
    lists->deadObjects.clear();
}

void SceneManager::DestroyAll() {
    loading = nullptr;
    for (int round = 0; !roots.empty() && round < 10; ++round) {  // a goodbye may make something new
        std::vector<SceneObject*> all;
        for (auto& root : roots)
            all.push_back(root.get());
        Remove(all);
    }
    DestroyEnded();
}

// ---- Making objects ----
std::unique_ptr<SceneObject> SceneManager::NewObject(std::string name) {
    std::unique_ptr<SceneObject> made(new SceneObject(*this));
    made->name = std::move(name);
    return made;
}

SceneObject* SceneManager::Place(std::unique_ptr<SceneObject> made, SceneObject* parent, std::string_view name) {
    auto& object = *made;
    if (!name.empty())
        object.name = name;
    object.Attach(std::move(made), parent);
    object.UpdateActivity();
    return &object;
}

SceneObject* SceneManager::Create(std::string name, SceneObject* parent) {
    return Place(NewObject(std::move(name)), parent, {});
}

std::unique_ptr<SceneObject> SceneManager::Clone(const SceneObject& source) {
    auto made = NewObject(source.name);
    made->tag = source.tag;
    made->layer = source.layer;
    made->self = source.self;
    made->position = source.position;
    made->rotation = source.rotation;
    made->scale = source.scale;
    if (source.rectangle)
        made->AddRect() = *source.rectangle;
    made->parts.reserve(source.parts.size());
    for (auto& part : source.parts) {
        if (part->destroyed)
            continue;
        auto* copy = made->AddComponent(*part->type);
        copy->enabled = part->enabled;
        for (auto& m : part->type->members)
            CopyValue(m.type(), reinterpret_cast<char*>(copy) + m.offset,
                reinterpret_cast<const char*>(part.get()) + m.offset, world().records);
    }
    made->down.reserve(source.down.size());
    for (auto& child : source.down)
        if (!child->destroyed) {
            auto copy = Clone(*child);
            auto& object = *copy;
            object.Attach(std::move(copy), made.get());
        }
    return made;
}

SceneObject* SceneManager::Instantiate(const SceneObject& source, SceneObject* parent, std::string_view name) {
    return Place(Clone(source), parent, name);
}
SceneObject* SceneManager::Instantiate(const Template& source, SceneObject* parent, std::string_view name) {
    return Place(Clone(*source.object), parent, name);
}

// ---- Files ----
std::string SceneManager::FindFile(std::string_view folder, std::string_view name) const {
    auto look = [&](const std::string& root) {
        auto path = root + '/' + std::string(folder) + '/' + std::string(name) + ".json";
        std::error_code none;
        return std::filesystem::is_regular_file(path, none) ? path : std::string();
    };
    if (folders.empty())
        return look(world().assetFolder);
    for (auto& root : folders)
        if (auto path = look(root); !path.empty())
            return path;
    return {};
}

// The text and where it comes from; nothing when there is no such file.
std::optional<std::pair<std::string, std::string>> SceneManager::ReadNamed(
    std::string_view folder, std::string_view name) const {
    if (auto file = FindFile(folder, name); !file.empty()) {
        if (auto text = ReadFile(file))
            return std::pair{std::move(*text), file};
        throw std::runtime_error(file + ": can't be read");
    }
    auto path = std::string(folder) + '/' + std::string(name) + ".json";
    if (auto text = readElsewhere ? readElsewhere(path) : std::nullopt)
        return std::pair{std::move(*text), path};
    return {};
}

std::shared_ptr<Template> SceneManager::ParseTemplate(std::string_view text, std::string path) {
    auto made = std::make_shared<Template>();
    made->object = SceneReader(*this, path).Read(Json::Parse(text, path));
    made->path = std::move(path);
    return made;
}

const Template& SceneManager::ReadTemplate(std::string_view path) {
    std::string name(path);
    if (auto known = templates.find(path); known != templates.end()) {
        if (!known->second)
            throw std::runtime_error("Template " + name + " contains itself");
        return *known->second;
    }
    auto found = ReadNamed("templates", path);
    if (!found)
        throw std::runtime_error("There is no template " + name);
    templates[name] = nullptr;
    try {
        return *(templates[name] = ParseTemplate(found->first, found->second));
    } catch (...) {
        templates.erase(name);
        throw;
    }
}

const Template* SceneManager::FindTemplate(std::string_view path) {
    try {
        return &ReadTemplate(path);
    } catch (const std::exception& error) {
        world().journal.Write(Severity::Error, error.what());
    }
    return nullptr;
}

// ---- Finding ----
static SceneObject* FindNamed(const std::vector<std::unique_ptr<SceneObject>>& list, std::string_view name) {
    for (auto& o : list) {
        if (o->name == name)
            return o.get();
        if (auto* found = FindNamed(o->children(), name))
            return found;
    }
    return nullptr;
}

SceneObject* SceneManager::Find(std::string_view path) const {
    if (!path.starts_with('/'))
        return FindNamed(roots, path);
    path.remove_prefix(1);
    auto end = std::min(path.find('/'), path.size());
    for (auto& root : roots)
        if (root->name == path.substr(0, end)) {
            if (end == path.size())
                return root.get();
            if (auto* found = root->FindChild(path.substr(end + 1)))
                return found;
        }
    return nullptr;
}

static SceneObject* FindTagged(const std::vector<std::unique_ptr<SceneObject>>& list, std::string_view tag) {
    for (auto& o : list) {
        if (!o->ActiveInHierarchy())
            continue;
        if (o->tag == tag)
            return o.get();
        if (auto* found = FindTagged(o->children(), tag))
            return found;
    }
    return nullptr;
}

SceneObject* SceneManager::FindWithTag(std::string_view tag) const { return FindTagged(roots, tag); }

void* SceneManager::FindComponent(Key type) const {
    for (auto& root : roots)
        if (void* found = root->FindInChildren(type, nullptr, false))
            return found;
    return nullptr;
}

// ---- Scenes ----
bool SceneManager::HasScene(std::string_view name) const { return bool(ReadNamed("scenes", name)); }

std::shared_ptr<SceneLoad> SceneManager::LoadAsync(std::string_view name) {
    auto next = std::make_unique<Loading>();
    next->load = std::make_shared<SceneLoad>();
    next->load->name = name;
    try {
        auto found = ReadNamed("scenes", name);
        if (!found)
            throw std::runtime_error("There is no scene " + next->load->name);
        next->file = found->second;
        auto description = Json::Parse(found->first, next->file);
        next->objects = description.At("objects");
    } catch (const std::exception& error) {
        world().journal.Write(Severity::Error, error.what());
        return nullptr;
    }
    if (loading)
        loading->load->progress = 1;  // nobody waits for what never comes
    loading = std::move(next);
    return loading->load;
}

bool SceneManager::Load(std::string_view name) {
    if (!LoadAsync(name))
        return false;
    loading->atOnce = true;
    return true;
}

void SceneManager::ActivateLoaded() {
    if (!loading)
        return;
    auto& at = *loading;
    auto total = at.objects.items.size();
    auto until = at.atOnce ? total : std::min(total, at.next + total / 10 + 1);  // a scene takes up to ten frames
    for (; at.next < until; ++at.next) {
        try {
            at.made.push_back(SceneReader(*this, at.file).Read(at.objects.items[at.next]));
        } catch (const std::exception& error) {
            world().journal.Write(Severity::Error, error.what());
        }
    }
    at.load->progress = at.next < total ? 0.9f * float(at.next) / float(total) : 0.9f;  // exactly, at the end
    if (at.next < total || !(at.atOnce || at.load->allowActivation))
        return;

    auto ready = std::move(loading);
    std::vector<SceneObject*> old;
    for (auto& root : roots)
        if (!root->dontDestroyOnLoad)
            old.push_back(root.get());
    Remove(old);
    auto left = std::exchange(activeScene, ready->load->name);
    Raise(world(), "onSceneUnloaded", onSceneUnloaded, left);
    std::vector<Component*> on, off;
    std::vector<SceneObject*> added;
    for (auto& root : ready->made) {
        added.push_back(root.get());
        root->Attach(std::move(root), nullptr);
    }
    for (auto* root : added)
        root->CollectActivity(true, on, off);
    Wake(on);
    ready->load->progress = 1;
    Raise(world(), "onSceneLoaded", onSceneLoaded, activeScene);
}

}
