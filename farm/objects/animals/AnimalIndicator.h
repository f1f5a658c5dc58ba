#pragma once
#include "engine/anim/Animator.h"
#include "engine/anim/Tween.h"
#include "engine/ui/Widgets.h"
#include "farm/world/Wish.h"
#include "framework/core/BaseBehaviour.h"
#include "framework/core/Callback.h"
#include "ui/elements/AnimalSelectionIndicator.h"

namespace Bramblewick::Farm::UI {

// The bubble over an animal that shows what it wants: large at first, then small. Its animal's ring comes with it.
// Nobody shows it yet.
class AnimalIndicator : public BaseBehaviour,
                        public Wishes::WishIndicator,
                        public Engine::StateReporter::IStateExitHandler {
public:
    enum class State { Showing_Bubble_Big, Showing_Bubble_Small, Showing_AttentionSprite, Hidden };

    // lift: above the animal's foot, in units; the slot: where its attention mark hovers, in the world.
    void Activate(MapObjects::Animals::AnimalView& animal, float lift, Engine::Vec3 attentionIndicatorSlot);
    MapObjects::Animals::AnimalView* Animal() const { return animal; }
    AnimalSelectionIndicator* SelectionIndicator() const { return selectionIndicator; }
    void SetSelectionIndicator(AnimalSelectionIndicator* ring) { selectionIndicator = ring; }

    void ShowIconWithText(
        const Engine::SpriteRef& wish, const std::string& text, bool resizeAfter, Callback<> onComplete) override;
    void ShowIconSmall(const Engine::SpriteRef& wish, Callback<> onComplete, const std::string& text) override;
    void Hide() override;
    void ChangeVisible(bool value);  // for a while, whatever it shows
    void OnStateExited(int nameHash) override;

    COMPONENT(AnimalIndicator, BaseBehaviour, Wishes::WishIndicator, Engine::StateReporter::IStateExitHandler)
    REFLECT(simpleWish, progressWish, attentionSprite, imageBack, progressIcon, progressText, rootObjCanvasGroup)

private:
    void ShowPicture(const Engine::SpriteRef& wish, float size);
    void Fade(float alpha, std::function<void()> onComplete = {});

    using ObjectLink = Engine::Link<Engine::SceneObject>;
    ObjectLink simpleWish{this}, progressWish{this}, attentionSprite{this}, imageBack{this};
    Engine::Link<Engine::Image> progressIcon{this};
    Engine::Link<Engine::Text> progressText{this};
    Engine::Link<Engine::CanvasGroup> rootObjCanvasGroup{this};
    Engine::Self<Engine::CanvasGroup> canvasGroup{this};
    Engine::Self<Engine::Animator> animator{this};

    MapObjects::Animals::AnimalView* animal = nullptr;
    AnimalSelectionIndicator* selectionIndicator = nullptr;
    State state = State::Hidden;
    bool activated = false;
    Engine::RoutineHandle indicatorResizeDelay;  // the switch to the small bubble
    Engine::Tween fade;
};

}
