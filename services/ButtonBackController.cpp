#include "services/ButtonBackController.h"
#include "engine/input/Input.h"
#include "framework/core/SceneLoader.h"

namespace Bramblewick {

int ButtonBackController::Actions::Add(const Engine::Object* owner, std::function<void()> action, bool above) {
    std::erase_if(entries, [](const Entry& entry) { return !entry.owner; });
    auto at = above ? entries.end() : std::ranges::find(entries, true, &Entry::above);
    entries.insert(at, {++lastId, above, owner->Alive(), std::move(action)});
    return lastId;
}

void ButtonBackController::Actions::Remove(int id) {
    std::erase_if(entries, [id](const Entry& entry) { return entry.id == id; });
}

void ButtonBackController::Actions::Remove(const Engine::Object* owner) {
    std::erase_if(entries, [&](const Entry& entry) { return entry.owner == owner->Alive(); });
}

const ButtonBackController::Actions::Entry* ButtonBackController::Actions::Newest() const {
    for (auto entry = entries.rbegin(); entry != entries.rend(); ++entry)
        if (entry->owner)
            return &*entry;
    return nullptr;
}

void ButtonBackController::OnInjected() {
    sceneLoader->OnSceneLoadStarted.Add(this, [this](const std::string&) { CanProcess = false; });
    sceneLoader->OnSceneAnimationFinished.Add(this, [this](const std::string&) { CanProcess = true; });
    core->onUpdate.Add(this, [this] {
        auto* input = world().FindService<Engine::Input>();
        if (input && input->enabled && input->KeyDown(Engine::Input::backKey))
            TryProcessEscapeActions();
    });
}

void ButtonBackController::TryProcessEscapeActions() {
    if (!CanProcess)
        return;
    auto* newest = EscapeActions.Newest();
    if (!newest)
        return;
    auto action = newest->action;  // which may remove itself
    action();
}

}
