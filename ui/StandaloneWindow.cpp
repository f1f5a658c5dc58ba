/*
 * Builds windows from templates on a canvas of their own and fades them through the alpha of their
 * CanvasGroup. ShowStandaloneWindow makes the object and calls Init before Show, so a window
 * starts transparent and has its button handlers before it takes taps. Hide ends in the
 * destruction of the object, so a window is shown once and made anew the next time.
 */
#include "ui/StandaloneWindow.h"
#include "content/AssetLookup.h"
#include "engine/anim/Tween.h"
#include "engine/scene/SceneManager.h"
#include "framework/core/Check.h"

namespace Bramblewick {

using namespace Engine;

void StandaloneWindow::Init() {
    canvasGroup->alpha = 0;
    canvasGroup->blocksRaycasts = false;
}
void StandaloneWindow::Show() {
    Tween::To(canvasGroup.get(), canvasGroup->alpha, 1.0f, 0.5f).RealTime();
    canvasGroup->blocksRaycasts = true;
    if (OnShow)
        OnShow();
}
void StandaloneWindow::Hide() {
    Tween::To(canvasGroup.get(), canvasGroup->alpha, 0.0f, 0.5f).RealTime().OnComplete(this, [this] {
        object().Destroy();
    });
    // Taps are refused from the start of the fade, half a second before the object goes.
    canvasGroup->blocksRaycasts = false;
    if (OnHide)
        OnHide();
}

// Over everything else of the scene.
static SceneObject& StandaloneCanvas(World& world) {
    constexpr const char* name = "StandaloneWindows";
    // Found by its name, so a later window shares the canvas that an earlier one made.
    if (auto* made = world.scenes.Find(std::string("/") + name))
        return *made;
    auto* object = world.scenes.Create(name);
    object->AddComponent<Canvas>()->order = 90;
    return *object;
}

StandaloneWindow* ShowStandaloneWindow(World& world, const std::string& name) {
    auto* source = AssetLookup::Of(world).ResourceTemplate(name);
    if (!source)
        return Log::Warning("Standalone window with key {0} not found!", name), nullptr;
    auto* object = world.scenes.Instantiate(*source, &StandaloneCanvas(world));
    auto* window = object->GetComponent<StandaloneWindow>();
    if (!window) {
        Log::Warning("Template by path {0} has no component!", name);
        // Without this the instance would stay on the canvas with nobody to hide it.
        object->Destroy();
        return nullptr;
    }
    object->SetLocalScale(Vec3(1));
    window->Init();
    window->Show();
    return window;
}

void NoInternetStandaloneWindow::Init() {
    StandaloneWindow::Init();
    submitButton->onClick.Add(this, [this] {
        // Listeners are called before Hide starts the fade.
        OnSubmitClicked();
        Hide();
    });
}

void InsufficientSpaceStandaloneWindow::Init() {
    StandaloneWindow::Init();
    okButton->onClick.Add(this, [this] { world().Quit(); });
}

}
