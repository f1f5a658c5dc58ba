#pragma once
#include "engine/anim/Tween.h"
#include "engine/ui/Widgets.h"
#include "framework/core/BaseBehaviour.h"

namespace Bramblewick::AssetBundles {

// Drives the start of the game in its first scene: logos, a bar while content and core come up, then the start button.
class Loader : public BaseBehaviour {
public:
    COMPONENT(Loader, BaseBehaviour)
    REFLECT(startGameButton, progressBar, progressBarImage, progressBarText,
            logoPublisherBackCanvasGroup, publisherLogo, logoStudioBackCanvasGroup, studioLogo)
protected:
    void OnAwake() override;
    void OnStart() override;
private:
    void StartFakeLoading();
    void Fill(float to, float seconds);
    void ShowProgress();
    void TryCreateCore();
    void Init();
    void ShowLogos();
    void HideLogos();
    void LoadUI();

    Engine::Link<Engine::Button> startGameButton{this};
    Engine::Link<Engine::SceneObject> progressBar{this};
    Engine::Link<Engine::Image> progressBarImage{this};
    Engine::Link<Engine::Text> progressBarText{this};
    Engine::Link<Engine::CanvasGroup> logoPublisherBackCanvasGroup{this}, logoStudioBackCanvasGroup{this};
    Engine::Link<Engine::Image> publisherLogo{this}, studioLogo{this};
    bool fakeLoadingFinished = false, assetBundlesReady = false;
    Engine::Tween filling;
};

}
