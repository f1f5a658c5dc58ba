#include "start/ContentWindows.h"
#include "content/AssetBundleManager.h"
#include "ui/StandaloneWindow.h"

namespace Bramblewick {

namespace {
class ContentWindows : public Engine::Service {
    Engine::Ptr<StandaloneWindow> open;  // one at a time
public:
    void Listen() {
        auto& content = AssetBundleManager::Of(world());
        content.onConnectionNeeded.Add(this, [this] {
            if (open)
                return;
            auto* window =
                dynamic_cast<NoInternetStandaloneWindow*>(ShowStandaloneWindow(world(), "NoInternetWindowStandalone"));
            if (!window)
                return;
            open = window;
            window->OnSubmitClicked.Add(this, [this] { AssetBundleManager::Of(world()).Restart(); });
        });
        content.onSpaceNeeded.Add(this, [this] {
            if (!open)
                open = ShowStandaloneWindow(world(), "InsufficientSpaceStandaloneWindow");
        });
    }
};
}

void ShowContentTrouble(Engine::World& world) { world.AddService(std::make_unique<ContentWindows>()).Listen(); }

}
