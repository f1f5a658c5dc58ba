#include "ui/KeepsBright.h"
#include "ui/DialogManager.h"

namespace Bramblewick {

void KeepsBright::OnEnable() {
    BaseBehaviour::OnEnable();
    auto* manager = dialogManager.get();
    if (!manager || object().parent() != &manager->Hub())
        return;  // not in view yet
    for (auto& tag : tags) {
        auto* counter = world().scenes.FindWithTag(tag);
        if (!counter || !counter->parent())
            continue;
        moved.push_back({counter, counter->parent(), counter->SiblingIndex()});
        counter->SetParent(&manager->Bright());
    }
}

void KeepsBright::OnDisable() {
    for (; !moved.empty(); moved.pop_back()) {
        auto& last = moved.back();
        if (!last.object || !last.parent)
            continue;
        last.object->SetParent(last.parent.get());
        last.object->SetSiblingIndex(last.index);
    }
    BaseBehaviour::OnDisable();
}

}
