#include "ui/CachingUiHub.h"
#include "framework/core/Check.h"
#include "ui/DynamicAssetLoader.h"

namespace Bramblewick {

using Engine::SceneObject;

SceneObject* CachingUiHub::Find(const Windows& windows, const std::string& name) {
    auto found = windows.find(name);
    return found == windows.end() ? nullptr : found->second.get();
}

std::vector<std::string> CachingUiHub::Names(const Windows& windows) {
    std::vector<std::string> names;
    for (auto& [name, object] : windows)
        if (object)
            names.push_back(name);
    return names;
}

void CachingUiHub::LoadWindow(const std::string& name) {
    if (IsInCache(name) || IsInCanvas(name))
        return;
    auto* source = assetLoader->GetAsset(name);
    Check::NotNull(source, "There is no window {0}", name);
    // It wakes as it is made, here where nobody sees it: only then are its fields filled.
    auto* window = world().scenes.Instantiate(*source, &object(), name);
    window->SetActive(false);
    windowsInCache[name] = window;
}

void* CachingUiHub::Take(const std::string& name, Engine::Key component) {
    if (IsInCanvas(name)) {
        Log::Warning("Window {0} is already showing. Showing windows: {1}", name, Names(windowsInCanvas));
        return nullptr;
    }
    LoadWindow(name);
    auto* window = Find(windowsInCache, name);
    void* found = window->FindComponent(component);
    if (!found) {
        Log::Error("{0} window with {1} SceneObject has no Window Behaviour Component", name, window->name);
        return nullptr;
    }
    windowsInCache.erase(name);
    windowsInCanvas[name] = window;
    return found;
}

void CachingUiHub::Hide(const std::string& name) {
    auto* window = Find(windowsInCanvas, name);
    Check::NotNull(window, "There are no loaded window {0}. Loaded windows: {1}", name, Names(windowsInCanvas));
    windowsInCanvas.erase(name);
    windowsInCache[name] = window;
    window->SetParent(&object());
    window->SetActive(false);
}

}
