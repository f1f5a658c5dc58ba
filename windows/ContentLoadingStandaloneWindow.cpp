#include "windows/ContentLoadingStandaloneWindow.h"
#include "content/AssetBundleManager.h"
#include "engine/anim/Tween.h"

namespace Bramblewick {

void ContentLoadingStandaloneWindow::Init() {
    StandaloneWindow::Init();
    okButton->onClick.Remove(this);
    okButton->onClick.Add(this, [this] { Load(); });
    auto& manager = AssetBundleManager::Of(world());
    manager.ProgressChanged.Add(this, [this](float progress) {
        Engine::Tween::To(progressImage.get(), progressImage->fillAmount, progress, 0.1f).RealTime();
    });
    manager.InitializationFinished.Add(this, [this] { Hide(); });
}

void ContentLoadingStandaloneWindow::Load() {
    okButton->interactable = false;
    progressObj->object().SetActive(true);
    auto& manager = AssetBundleManager::Of(world());
    if (!manager.UpdateAvailable())
        return;  // the bar stands until the start has what it needs
    manager.PerformUpdating();
    Hide();
}

void ContentLoadingStandaloneWindow::Hide() {
    StandaloneWindow::Hide();
    auto& manager = AssetBundleManager::Of(world());
    manager.ProgressChanged.Remove(this);
    manager.InitializationFinished.Remove(this);
}

}
