/*
 * Makes a scene's value when it is first read, and finds scene objects by path. Value() creates
 * once and subscribes to the scene unload, which clears the mark so that the next read creates
 * again. FindByMask splits its path first, then walks down from the start object child by child.
 */
#include "framework/core/Reference.h"
#include "engine/scene/SceneManager.h"

namespace Lodestar {

void* SharedReference::Value() {
    if (!created) {
        // Marked before CreateValue runs, so a collaborator that reads back meanwhile gets the
        // `value` set so far instead of starting a second creation.
        created = true;
        world().scenes.onSceneUnloaded.Add(this, [this](const std::string&) {
            world().scenes.onSceneUnloaded.Remove(this);
            created = false;
            ResetValue();
        });
        value = nullptr;
        CreateValue();
    }
    // Asked on each read; a value that has gone gives nullptr and isn't made again before the next
    // unload.
    return value && StillThere() ? value : nullptr;
}

}

namespace EngineDI {

Engine::SceneObject& FindByMask(Engine::World& world, std::string_view path) {
    auto quoted = [](const std::string& text) { return '"' + text + '"'; };
    bool root = path.starts_with('/');
    std::vector<std::string_view> steps;
    for (auto rest = path.substr(root);;) {
        auto end = rest.find('/');
        steps.push_back(rest.substr(0, end));
        if (steps.back().empty())
            throw ContainerException("Invalid path: " + std::string(path));
        if (end == rest.npos)
            break;
        rest.remove_prefix(end + 1);
    }
    if (steps[0] == "*")
        throw ContainerException("Path can't start with symbol \"*\"!");
    // For "/Root/Child" this is "/Root": 1 for the slash plus 4.
    auto node = world.scenes.Find(path.substr(0, root + steps[0].size()));
    if (!node)
        throw ContainerException("Can't find game object " + quoted((root ? "/" : "") + std::string(steps[0])));
    for (std::size_t i = 1; i < steps.size(); ++i) {
        Engine::SceneObject* next = nullptr;
        for (auto& child : node->children())
            if (steps[i] == "*" ? child->ActiveInHierarchy() : child->name == steps[i]) {
                next = child.get();
                break;
            }
        if (!next)
            throw ContainerException(
                "Can't find game object " + quoted(node->FullPath() + '/' + std::string(steps[i])));
        node = next;
    }
    return *node;
}

}
