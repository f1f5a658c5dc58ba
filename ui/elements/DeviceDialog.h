#pragma once
#include "engine/scene/SceneObject.h"
#include "framework/core/Offered.h"
#include "services/sdk/PlatformDialog.h"

namespace Lodestar {
class Core;
}

namespace Bramblewick {

class ButtonBackController;

// The question that the device itself would ask, such as for reminders: over everything, in any scene, outside of the
// queue of windows. One at a time; a new one takes the place of an unanswered one.
class DeviceDialog : public Engine::Object, public PlatformDialog {
public:
    void OnInjected() override;
    // Without a negative label it has one button.
    void Show(const std::string& title, const std::string& message, const std::string& positive,
        const std::string& negative, Callback<bool> onAnswer, bool back = false) override;
    bool IsShown() const override { return bool(view); }
    void SetCovered(bool covered) override;
    void Dismiss();

private:
    void Answer(bool positive);
    Engine::Dependency<Lodestar::Core> core{this};
    Offered<ButtonBackController> buttonBack{this};  // none where no device has such a key
    Engine::Ptr<Engine::SceneObject> view;
    Callback<bool> asker;
};

}
