#pragma once
#include "engine/anim/Tween.h"
#include "engine/ui/Widgets.h"
#include "framework/core/BaseBehaviour.h"
#include "framework/core/Callback.h"

// What the dog has to say: a text, news of animals, or an icon that waits to be tapped. They share one layer, one at a
// time; an icon comes back after what has covered it.
namespace Bramblewick::Farm::UI::Dog {

enum class Type { Simple, NewAnimals, IconBubble };
enum class Icon { QuestBlock, Reward };
enum class Priority { Low = 0, Middle = 10, High = 20 };

struct DogDialog {
    UI::Dog::Type Type;
    Callback<> OnShown;
    virtual ~DogDialog() = default;

protected:
    DogDialog(UI::Dog::Type type, Callback<> onShown) : Type(type), OnShown(std::move(onShown)) {}
};
struct SimpleDialog : DogDialog {
    std::string Text;
    float Scale, OffsetY;
    SimpleDialog(std::string text, float scale, float offsetY, Callback<> onShown = {})
        : DogDialog(UI::Dog::Type::Simple, std::move(onShown)), Text(std::move(text)), Scale(scale), OffsetY(offsetY) {}
};
struct NewAnimalsDialog : DogDialog {
    explicit NewAnimalsDialog(Callback<> onShown = {}) : DogDialog(UI::Dog::Type::NewAnimals, std::move(onShown)) {}
};
struct IconBubbleDialog : DogDialog {
    UI::Dog::Icon Icon;
    UI::Dog::Priority Priority;
    bool IsHiding = false;  // another one covers it
    IconBubbleDialog(UI::Dog::Icon icon, UI::Dog::Priority priority, Callback<> onShown = {})
        : DogDialog(UI::Dog::Type::IconBubble, std::move(onShown)), Icon(icon), Priority(priority) {}
};

class DogDialogController : public BaseBehaviour {
public:
    void ShowDialog(Type type, std::shared_ptr<DogDialog> dialog);  // ignored when its type is another
    void HideDialog(Type type, Callback<> onComplete = {});         // not called when there is none
    void HideSimpleDialog(Callback<> onComplete = {}) { HideDialog(Type::Simple, std::move(onComplete)); }
    void HideNewAnimalsDialog(Callback<> onComplete = {}) { HideDialog(Type::NewAnimals, std::move(onComplete)); }
    void ChangeAllowingState(Type type, bool value);  // what isn't allowed now is shown once it is

    COMPONENT(DogDialogController, BaseBehaviour)
    REFLECT(simpleDialog, newAnimalDialog, iconBubbleDialog, dialogCanvasGroup, simpleDialogText, iconReward,
        iconExclamation)
protected:
    void OnAwake() override;

private:
    struct Kind {
        bool allowed = true;
        std::shared_ptr<DogDialog> current, queued;
    };
    Kind& Of(Type type) { return kinds[std::size_t(type)]; }
    IconBubbleDialog* CurrentIcon() { return static_cast<IconBubbleDialog*>(Of(Type::IconBubble).current.get()); }
    bool IsIconCovered() { return Of(Type::Simple).current || Of(Type::NewAnimals).current; }
    void ShowOverIcon(std::shared_ptr<DogDialog> dialog);
    void TryToShowIcon(std::shared_ptr<DogDialog> dialog);
    void ShowIcon(std::shared_ptr<DogDialog> dialog);
    void FadeIn(Type type, const Callback<>& onShown);
    void FadeOut(std::function<void()> onComplete);

    Engine::Link<Engine::SceneObject> simpleDialog{this}, newAnimalDialog{this}, iconBubbleDialog{this};
    Engine::Link<Engine::CanvasGroup> dialogCanvasGroup{this};
    Engine::Link<Engine::Text> simpleDialogText{this};
    Engine::Link<Engine::Image> iconReward{this}, iconExclamation{this};
    std::array<Kind, 3> kinds;
    Engine::Vec3 startSimpleDialogScale{1};
    Engine::Vec2 startSimpleDialogPosition{0};
    Engine::Tween fade;
};

}
