/*
 * Opens the window named in its field when the scene starts and adds a developer button that opens
 * it again. Show loads the window first, since ExampleData can only be asked of an object that
 * exists, and then sends an ordinary request to UiManager.
 */
#include "ui/WindowLoader.h"
#include "engine/console/DeveloperGui.h"
#include "engine/scene/SceneManager.h"
#include "framework/core/Core.h"
#include "ui/DialogManager.h"
#include "ui/UiManager.h"
#include "ui/WindowBehaviour.h"
#include <imgui/imgui.h>

namespace Bramblewick {

void WindowLoader::OnStart() {
    Show(world(), window);
    Engine::DeveloperGui::Of(*this).onGui.Add(this, [this] {
        ImGui::SetNextWindowPos({0, 0});
        ImGui::Begin("Window", nullptr, ImGuiWindowFlags_NoDecoration | ImGuiWindowFlags_AlwaysAutoResize);
        if (ImGui::Button("Show", {100, 100}))
            Show(world(), window);
        ImGui::End();
    });
}

void WindowLoader::Show(Engine::World& world, const std::string& window) {
    auto& store = world.scenes.FindComponent<DialogManager>()->GetCachingUiHub();
    store.LoadWindow(window);
    auto* made = store.object().FindChild(window);  // not there while it is open
    // With no object or no WindowBehaviour on it, the request still goes out, with empty Data.
    auto* behaviour = made ? made->GetComponent<WindowBehaviour>() : nullptr;
    WindowOptions options;
    if (behaviour)
        options.Data = behaviour->ExampleData();
    auto& uiManager = world.FindService<Lodestar::Core>()->DiContainer().Resolve<UiManager>();
    uiManager.ShowDialogWindow(window, std::move(options), TargetDialog::NEW);
}

}
