#pragma once
#include "framework/core/BaseBehaviour.h"

namespace Bramblewick {

struct IAssetLoader;

// The windows of a scene: each is made once and kept below this object, switched off, while it isn't open.
class CachingUiHub : public BaseBehaviour {
public:
    void LoadWindow(const std::string& name);  // CheckingException when there is no such template
    // Takes it out for an opening; nullptr, with a line in the log, when it is open already or has no such
    // component. The object stays where it is and off.
    template <class T> T* Show(const std::string& name) { return static_cast<T*>(Take(name, &Engine::typeId<T>)); }
    void Hide(const std::string& name);  // back again
    bool IsAvailableForShowing(const std::string& name) const { return !IsInCanvas(name); }
    bool IsInCanvas(const std::string& name) const { return Find(windowsInCanvas, name); }
    bool IsInCache(const std::string& name) const { return Find(windowsInCache, name); }
    COMPONENT(CachingUiHub, BaseBehaviour)
private:
    using Windows = std::map<std::string, Engine::Ptr<Engine::SceneObject>>;
    static Engine::SceneObject* Find(const Windows& windows, const std::string& name);
    static std::vector<std::string> Names(const Windows& windows);
    void* Take(const std::string& name, Engine::Key component);

    Engine::Dependency<IAssetLoader> assetLoader{this};
    Windows windowsInCanvas, windowsInCache;  // a window is in one of them at most
};

}
