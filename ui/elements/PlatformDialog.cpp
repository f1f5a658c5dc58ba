#include "ui/elements/PlatformDialog.h"
#include "engine/scene/SceneManager.h"
#include "engine/ui/Widgets.h"
#include "framework/core/Check.h"
#include "text/TextInitializer.h"

namespace Bramblewick {

using namespace Engine;

PlatformDialog& PlatformDialog::Of(World& world) {
    if (auto* known = world.scenes.FindComponent<PlatformDialog>())
        return *known;
    auto* object = world.scenes.Create("PlatformDialog");
    object->dontDestroyOnLoad = true;
    return *object->AddComponent<PlatformDialog>();
}

void PlatformDialog::Show(const std::string& message, Type type, Callback<> positive, Callback<> negative) {
    Show("", message, type, std::move(positive), std::move(negative));
}

void PlatformDialog::Show(
    const std::string& title, const std::string& message, Type type, Callback<> positive, Callback<> negative) {
    Dismiss();
    auto* source = world().scenes.FindTemplate("ui/PlatformDialog");
    Check::NotNull(source, "There is no template for the device's questions");
    negativeDelegate = type == Type::OKCancel ? std::move(negative) : positive;
    positiveDelegate = std::move(positive);
    view = world().scenes.Instantiate(*source, &object());

    auto write = [&](const char* part, const std::string& words) {
        auto* text = view->FindChild(part)->GetComponentInChildren<Text>();
        if (words.empty())
            return;
        if (auto* own = text->GetComponent<TextInitializer>())
            own->SetEnabled(false);
        text->SetText(words);
    };
    write("Panel/Title", title);
    write("Panel/Message", message);
    write("Panel/Positive", positiveLabel);
    write("Panel/Negative", negativeLabel);
    auto* no = view->FindChild("Panel/Negative");
    no->SetActive(type == Type::OKCancel);
    no->GetComponentInChildren<Button>()->onClick.Add(this, [this] { OnNegative(); });
    auto* yes = view->FindChild("Panel/Positive")->GetComponentInChildren<Button>();
    yes->onClick.Add(this, [this] { OnPositive(); });
}

void PlatformDialog::SetButtonLabel(const std::string& positive, const std::string& negative) {
    positiveLabel = positive;
    if (!negative.empty())
        negativeLabel = negative;
}

void PlatformDialog::Dismiss() {
    if (view)
        view->Destroy();
    view = nullptr;
}

void PlatformDialog::OnPositive() {
    Dismiss();
    negativeDelegate = {};
    positiveDelegate.Take()();
}

void PlatformDialog::OnNegative() {
    Dismiss();
    positiveDelegate = {};
    negativeDelegate.Take()();
}

}
