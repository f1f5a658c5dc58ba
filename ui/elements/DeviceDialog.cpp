#include "ui/elements/DeviceDialog.h"
#include "engine/scene/SceneManager.h"
#include "engine/ui/Widgets.h"
#include "framework/core/Check.h"
#include "framework/core/Core.h"
#include "services/ButtonBackController.h"
#include "text/TextInitializer.h"

namespace Bramblewick {

using namespace Engine;

void DeviceDialog::OnInjected() {
    core->onStop.Add(this, [this] { Dismiss(); });  // it outlives scenes, and would cover the next start unanswered
}

void DeviceDialog::Show(const std::string& title, const std::string& message, const std::string& positive,
    const std::string& negative, Callback<bool> onAnswer, bool back) {
    Dismiss();
    auto* source = world().scenes.FindTemplate("ui/DeviceDialog");
    Check::NotNull(source, "There is no template for the device's questions");
    view = world().scenes.Instantiate(*source);
    view->dontDestroyOnLoad = true;
    asker = std::move(onAnswer);

    auto write = [this](const char* part, const std::string& words) {
        auto* object = view->FindChild(part);
        object->SetActive(!words.empty());
        auto* text = object->GetComponentInChildren<Text>();
        if (auto* own = text->GetComponent<TextInitializer>())
            own->SetEnabled(false);
        text->SetText(words);
        return object;
    };
    write("Panel/Title", title);
    write("Panel/Message", message);
    auto* yes = write("Panel/Positive", positive)->GetComponentInChildren<Button>();
    yes->onClick.Add(this, [this] { Answer(true); });
    auto* no = write("Panel/Negative", negative)->GetComponentInChildren<Button>();
    no->onClick.Add(this, [this] { Answer(false); });
    if (buttonBack)
        buttonBack->EscapeActions.Add(this, [this, answer = back || negative.empty()] { Answer(answer); });
}

void DeviceDialog::Dismiss() {
    if (view) {
        view->SetActive(false);  // at once: what lies below it is back in this very frame
        view->Destroy();
    }
    view = nullptr;
    if (buttonBack)
        buttonBack->EscapeActions.Remove(this);
}

void DeviceDialog::SetCovered(bool covered) {
    if (view)
        view->SetActive(!covered);
}

void DeviceDialog::Answer(bool positive) {
    Dismiss();
    asker.Take()(positive);
}

}
