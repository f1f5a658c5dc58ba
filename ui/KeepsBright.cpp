#include "ui/KeepsBright.h"
#include "engine/ui/DrawTree.h"
#include "ui/DialogManager.h"

namespace Bramblewick {

void KeepsBright::OnEnable() {
    BaseBehaviour::OnEnable();
    counters.clear();
    for (auto& tag : tags)
        counters.push_back(world().scenes.FindWithTag(tag));
}

void BrightCounters::Draw(Engine::Painter& painter, const Engine::Paint&) {
    std::vector<const Engine::SceneObject*> drawn;
    for (auto& window : manager->Hub().children()) {
        auto* keeps = window->ActiveSelf() ? window->GetComponent<KeepsBright>() : nullptr;
        if (!keeps)
            continue;
        for (auto& counter : keeps->Counters())
            if (counter && std::ranges::find(drawn, counter.get()) == drawn.end()) {
                drawn.push_back(counter.get());
                Engine::DrawTree(*counter, painter);
            }
    }
}

}
