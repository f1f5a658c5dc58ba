#pragma once
#include "engine/anim/Animator.h"
#include "engine/ui/Widgets.h"
#include "framework/core/BaseBehaviour.h"
#include "kinds/AnimalBoosters.h"

namespace Bramblewick {
class Grayscale;
class ScreenSpaceInterfaceDialog;
class TextInitializer;
struct TutorialTarget;
}

namespace Bramblewick::Match3 {

class AnimalBoosters;
class AnimalBoosterSettings;
class BoosterInventory;
using Farm::Info::AnimalArchetype;

struct AnimalBoosterData {
    AnimalArchetype Archetype{};
    BoosterType Type = BoosterType::None;
    bool Unlocked = false;  // there is a grown one on the farm
    bool IsFree = false;    // its next help costs none of the player's boosters
};

enum class AnimalItemState { Ready, Selected, Cooldown, Locked, JustUnlocked, JustRecharged };
ENUM(AnimalItemState, Ready, Selected, Cooldown, Locked, JustUnlocked, JustRecharged)

enum class AnimalItemButton { LongText, TextWithLock, TextWithCoins };
ENUM(AnimalItemButton, LongText, TextWithLock, TextWithCoins)

enum class InteractionMode { Inactive = 0, Interactable = 1, Animated = 16, Popup = 256 };  // what a tap does, together
FLAGS(InteractionMode, Inactive, Interactable, Animated, Popup)

// One animal in the window of choice. The template's ItemStates say how each state looks and what a tap does in it.
class SelectAnimalBoosterItem : public BaseBehaviour {
public:
    using State = AnimalItemState;
    struct ItemState {
        State state{};
        std::string staticTriggerName, tapTriggerName;  // of the animator: in this state, and when it is tapped
        bool isGrayscale = false, isPicked = false;
        AnimalItemButton buttonState{};
        Engine::SpriteRef cardSprite, buttonSprite;
        Engine::Color buttonOutline;  // of its text
        bool isTimerIconVisible = false, isCountIconVisible = false;
        InteractionMode isCardInteractable = InteractionMode::Interactable,
                        isButtonInteractable = InteractionMode::Interactable;
        REFLECT(state, staticTriggerName, tapTriggerName, isGrayscale, isPicked, buttonState, cardSprite, buttonSprite,
            buttonOutline, isTimerIconVisible, isCountIconVisible, isCardInteractable, isButtonInteractable)
    };
    struct InitializeInfo {
        AnimalBoosterData booster;
        std::function<void(State)> onTap;
        std::function<BoosterType()> getSelectedBooster;
        std::string tutorialFrameName, tutorialButtonName;
    };
    void Initialize(InitializeInfo given);
    void UpdateState();  // each frame
    Engine::SceneObject& ButtonObject() const { return button->object(); }

    COMPONENT(SelectAnimalBoosterItem, BaseBehaviour)
    REFLECT(ItemStates, icon, boosterIcon, card, cardImage, button, buttonImage, buttonTextWide, buttonTextShort,
        buttonCoinImage, buttonLockImage, timerOverlay, timerText, imageTimerOverlay, headerText, abilityText,
        counterRoot, counter, picked, animator, popup, grayscaleComponents, tutorialFrame, tutorialButton)
protected:
    void OnLateUpdate() override { currentState.reset(); }

private:
    State CurrentState();  // the news of a kind are told in the first frame that asks
    const ItemState* Row();
    std::string GetText(bool forPopup);
    void OnTap(InteractionMode ItemState::* mode);

    using ObjectLink = Engine::Link<Engine::SceneObject>;
    std::vector<ItemState> ItemStates;
    Engine::Link<Engine::Image> icon{this}, boosterIcon{this}, cardImage{this}, buttonImage{this},
        imageTimerOverlay{this};
    Engine::Link<Engine::Button> card{this}, button{this};
    Engine::Link<Engine::Text> buttonTextWide{this}, buttonTextShort{this}, timerText{this}, counter{this};
    Engine::Link<TextInitializer> headerText{this}, abilityText{this};
    ObjectLink buttonCoinImage{this}, buttonLockImage{this}, timerOverlay{this}, counterRoot{this}, picked{this},
        tutorialFrame{this}, tutorialButton{this};
    Engine::Link<Engine::Animator> animator{this};
    Engine::Link<ScreenSpaceInterfaceDialog> popup{this};
    std::vector<Engine::Link<Grayscale>> grayscaleComponents;

    InitializeInfo info;
    std::optional<State> currentState;  // of this frame

    Engine::Dependency<BoosterInventory> inventory{this};
    Engine::Dependency<AnimalBoosters> animals{this};
    Engine::Dependency<AnimalBoosterSettings> settings{this};
};

}
