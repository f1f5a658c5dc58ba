#include "windows/ContentLoadingWindow.h"
#include "content/AssetBundleManager.h"
#include "text/Strings.h"

namespace Bramblewick {

void ContentLoadingWindow::Initialize(const std::any& data) {
    WindowBehaviour::Initialize(data);
    auto* given = std::any_cast<Data>(&data);
    info = given ? *given : Data();
    if (!info.callback)
        return Corrupted();
    SetProgress(0);
    okButton->onClick.Remove(this);
    okButton->onClick.Add(this, [this] { Load(); });
}

std::any ContentLoadingWindow::ExampleData() const {
    return Data{.callback = &AssetBundles::AssetBundleManager::Of(world())};
}

void ContentLoadingWindow::Show() {
    WindowBehaviour::Show();
    if (!isLoading)
        okButton->interactable = true;
}

void ContentLoadingWindow::Load() {
    if (std::exchange(isLoading, true))
        return;
    okButton->interactable = false;
    info.callback->ProgressChanged.Add(this, [this](float progress) { SetProgress(progress); });
    info.callback->LoadAdditionalContent(info.sagaLevel, Callback<bool>(this, [this, mine = ++attempt](bool success) {
        if (isLoading && mine == attempt)
            Ready(success);
    }));
}

void ContentLoadingWindow::SetProgress(float progress) {
    progressImage->fillAmount = progress;
    auto& strings = Strings::Of(world());
    progressText->SetText(strings.Get("content_loading_progress", strings.Decimal(progress * 100)));
}

void ContentLoadingWindow::Ready(bool success) {
    info.callback->ProgressChanged.Remove(this);
    isLoading = false;
    Submit();
    (success ? info.onSuccess : info.onFailed).Take()();
}

// However the player leaves it: what is being fetched stops.
void ContentLoadingWindow::Close(const Callback<>& onClose) {
    if (!IsBusy() && std::exchange(isLoading, false)) {
        info.callback->ProgressChanged.Remove(this);
        AssetBundles::AssetBundleManager::Of(world()).StopLoading();
    }
    WindowBehaviour::Close(onClose);
}

}
