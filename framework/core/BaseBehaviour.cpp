#include "framework/core/BaseBehaviour.h"
#include "framework/core/Log.h"

namespace Lodestar {

void LodestarBehaviour::BuildUp() {
    if (world().injector)
        world().injector->BuildUp(*this);
}

}

namespace Bramblewick {
void BaseBehaviour::BuildUp() {
    LodestarBehaviour::BuildUp();
    ResolveComponents();
}

SceneObject* BaseBehaviour::InstantiateContainer(SceneObject* parent, std::string name) {
    return world().scenes.Create(std::move(name), parent);
}

SceneObject* BaseBehaviour::InstantiateUIContainer(SceneObject* parent, std::string name) {
    auto container = InstantiateContainer(parent, std::move(name));
    auto& rect = container->AddRect();
    rect.anchorMin = {0, 0};
    rect.anchorMax = {1, 1};
    rect.anchoredPosition = rect.sizeDelta = {0, 0};
    return container;
}

template <class Source>
static SceneObject* Clone(World& world, const Source* source, SceneObject* parent, std::string_view name) {
    if (source)
        return world.scenes.Instantiate(*source, parent, name);
    Log::Error("SceneObject you want to instantiate is null");
    return nullptr;
}
SceneObject* BaseBehaviour::InstantiateSceneObject(const Template* source, SceneObject* parent, std::string_view name) {
    return Clone(world(), source, parent, name);
}
SceneObject* BaseBehaviour::InstantiateSceneObject(
    const SceneObject* source, SceneObject* parent, std::string_view name) {
    return Clone(world(), source, parent, name);
}

}
