#pragma once
#include "framework/core/BaseBehaviour.h"
#include "framework/core/Callback.h"

namespace Bramblewick {

// The question that the device itself would ask, such as for reminders: over everything, in any scene, also
// before the game has started. One at a time; a new one replaces it.
class PlatformDialog : public BaseBehaviour {
public:
    enum class Type { SubmitOnly, OKCancel };
    static PlatformDialog& Of(Engine::World& world);  // made when first asked for; it outlives scenes

    // With one button it is the positive one, whatever closes the question.
    void Show(
        const std::string& title, const std::string& message, Type type, Callback<> positive, Callback<> negative = {});
    void Show(const std::string& message, Type type, Callback<> positive, Callback<> negative = {});
    // For the questions asked from now on; an empty negative label stays as it was.
    void SetButtonLabel(const std::string& positive, const std::string& negative = {});
    void Dismiss();

    void OnPositive();  // answers count once
    void OnNegative();
    COMPONENT(PlatformDialog, BaseBehaviour)
private:
    Callback<> positiveDelegate, negativeDelegate;
    std::string positiveLabel, negativeLabel;  // empty: the template's
    Engine::Ptr<Engine::SceneObject> view;
};

}
