/*
 * Runs the start screen: logos fade in and out while a progress bar fills on fixed times, then the
 * core is created and the start button appears. TryCreateCore is called from OnStart and from the
 * end of the first fill, and goes on once both flags are set.
 */
#include "content/Loader.h"
#include "framework/core/Core.h"

namespace Bramblewick::AssetBundles {

using namespace Engine;

void Loader::OnAwake() {
    startGameButton->object().SetActive(false);
    startGameButton->onClick.Add(this, [this] { startGameButton->interactable = false; });
}

void Loader::OnStart() {
    StartFakeLoading();
    ShowLogos();
    assetBundlesReady = true;                   // everything that the game needs so far is built in
    TryCreateCore();
}

void Loader::StartFakeLoading() {
    progressBar->SetActive(true);
    progressBarImage->fillAmount = 0;
    fakeLoadingFinished = false;
    Fill(0.4f, 4.5f);
    // Has to follow Fill, which replaces the tween in filling.
    filling.OnComplete(this, [this] { fakeLoadingFinished = true; TryCreateCore(); });
}

void Loader::Fill(float to, float seconds) {
    // Two tweens would otherwise drive the same fillAmount. The new one starts from the present
    // amount, so the bar doesn't jump.
    filling.Kill();
    filling = Tween::To(progressBarImage.get(), progressBarImage->fillAmount, to, seconds).OnUpdate(this, [this] { ShowProgress(); });
}

void Loader::ShowProgress() {
    char text[40];
    std::snprintf(text, sizeof text, "Loading... (%.1f%%)", progressBarImage->fillAmount * 100);
    progressBarText->SetText(text);
}

void Loader::TryCreateCore() {
    if (!fakeLoadingFinished || !assetBundlesReady) return;
    // Creeps on while the core is created; the callback cuts this short with a 0.1 second fill.
    Fill(1, 5);
    world().FindService<Core>()->CreateCoreAsync([alive = Ptr<Loader>(this)] {
        if (!alive) return;
        alive->Fill(1, 0.1f);
        // After Fill, so that LoadUI waits for the short tween.
        alive->Init();
    });
}

void Loader::Init() { filling.OnComplete(this, [this] { LoadUI(); }); }

void Loader::LoadUI() {
    progressBar->SetActive(false);
    auto& button = startGameButton->object();
    button.SetActive(true);
    if (auto* group = button.GetComponent<CanvasGroup>()) group->alpha = 0, Tween::To(group, group->alpha, 1.0f, 0.5f);
}

void Loader::ShowLogos() {
    logoPublisherBackCanvasGroup->alpha = logoStudioBackCanvasGroup->alpha = 1;
    publisherLogo->color.a = studioLogo->color.a = 0;
    // Takes 1 + 0.7 + 1 + 0.7 = 3.4 seconds, less than the first fill's 4.5.
    Tween::Sequence(this)
        .Append(Tween::To(publisherLogo.get(), publisherLogo->color.a, 1.0f, 1))
        .Append(Tween::To(publisherLogo.get(), publisherLogo->color.a, 0.0f, 0.7f))
        .Call(this, [this] { logoPublisherBackCanvasGroup->alpha = 0; })
        .Append(Tween::To(studioLogo.get(), studioLogo->color.a, 1.0f, 1))
        .Append(Tween::To(logoStudioBackCanvasGroup.get(), logoStudioBackCanvasGroup->alpha, 0.0f, 0.7f))
        .Call(this, [this] { HideLogos(); });
}

void Loader::HideLogos() {
    // Invisible groups would still catch clicks without the second step.
    for (auto* group : {logoPublisherBackCanvasGroup.get(), logoStudioBackCanvasGroup.get()}) group->alpha = 0, group->blocksRaycasts = false;
}

}
