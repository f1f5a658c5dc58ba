#pragma once
#include "engine/anim/Tween.h"
#include "engine/ui/Canvas.h"
#include "framework/core/BaseBehaviour.h"

namespace Bramblewick {

// Fades a canvas group in and out, and switches its touches: off when a hide begins, on when a show has ended.
//     handler->Hide(0.5f, CanvasGroupHandler::DefaultSettings, [this] { Gone(); });
// A fade that is interrupted by the next one drops its callback.
class CanvasGroupHandler : public BaseBehaviour {
public:
    static constexpr float DefaultTime = 0.2f;  // seconds
    enum class Setting : std::int32_t { Alpha = 10, Interactable = 11, Raycast = 12, Instantly = 20 };
    using Settings = std::vector<Setting>;
    using Callback = std::function<void()>;
    static inline const Settings DefaultSettings{Setting::Alpha, Setting::Interactable, Setting::Raycast};
    static inline const Settings DefaultInstantlySettings{
        Setting::Alpha, Setting::Interactable, Setting::Raycast, Setting::Instantly};

    void Show(float time, const Settings& settings, Callback onComplete = {});
    void Show(Callback onComplete = {}) { Show(DefaultTime, DefaultSettings, std::move(onComplete)); }
    void Show(float time, Callback onComplete = {}) { Show(time, DefaultSettings, std::move(onComplete)); }
    void Show(const Settings& settings, Callback onComplete = {}) {
        Show(DefaultTime, settings, std::move(onComplete));
    }
    void Hide(float time, const Settings& settings, Callback onComplete = {});
    void Hide(Callback onComplete = {}) { Hide(DefaultTime, DefaultSettings, std::move(onComplete)); }
    void Hide(float time, Callback onComplete = {}) { Hide(time, DefaultSettings, std::move(onComplete)); }
    void Hide(const Settings& settings, Callback onComplete = {}) {
        Hide(DefaultTime, settings, std::move(onComplete));
    }

    void ChangeAlphaInstantly(float value, const Callback& onComplete = {});
    void ChangeAlpha(float value, float time, Callback onComplete = {});
    void ChangeInteractable(bool value) { Group().interactable = value; }
    void ChangeRaycast(bool value) { Group().blocksRaycasts = value; }

    COMPONENT(CanvasGroupHandler, BaseBehaviour)
private:
    Engine::CanvasGroup& Group();  // beside it; made when there is none
    Engine::Ptr<Engine::CanvasGroup> canvasGroup;
    Engine::Tween fade;
};

}
