#pragma once
#include "engine/anim/Tween.h"
#include "services/ButtonBackController.h"
#include "triggers/TriggerSystem.h"
#include "tutorial/TutorialArrows.h"
#include "tutorial/TutorialHand.h"
#include "ui/TutorialCover.h"
#include "ui/UiManager.h"
#include <deque>

namespace Bramblewick {
class ScreenSpaceAnimalDialog;
}

namespace Bramblewick::Tutorial {

// The overlay through which lessons speak. It shows one thing at a time, takes every finger but in the place
// that the lesson opens, and holds the back key. It never locks the game: a lesson whose object is missing,
// out of reach or gone, and one that leaves the player nothing to do for long, is ended with a line in the
// log. What an animal is just saying is heard first; a tap ends it.
class FarmTutorialPanel : public BaseBehaviour, public TutorialCover, public Engine::IPointerClick {
public:
    using Builder = TutorialBuilder;
    Builder CreateBuilder();
    void Activate();  // once; CreateBuilder does it, too

    void Hide(bool instantly);  // what is shown now; the next one follows
    void DropAll();             // at once, and what waits: nobody is told
    bool IsShowing() const override { return showing || holding; }
    void StepAside(bool aside) override;
    const Builder* Shown() const { return showing && !isHiding && currentBuilder ? &*currentBuilder : nullptr; }
    void Uncover(const Engine::Object& lesson);  // it is over: what it only covered is the player's
    void SetTapToContinueEnabled(bool enabled);
    void ForceShowTextPopup();  // makes the words appear once more
    bool IsNeededMode(ZoneMode mode) const;

    void EnqueueBuilder(Builder request);
    void OnPointerClick(Engine::PointerEvent& event) override;  // beside the zone

    COMPONENT(FarmTutorialPanel, BaseBehaviour, TutorialCover, Engine::IPointerClick)
    REFLECT(interactionZone, textPopup, text, hand, arrows, tapToContinue, tapToContinueAero, flashLight, dogRender,
        bigDog, smallDog, fadingDuration)

protected:
    void OnAwake() override;
    void OnLateUpdate() override;

private:
    void Translate();
    void AdvanceBuilderQueue();
    void Begin();
    ScreenSpaceAnimalDialog* Speech() const;  // what an animal is just saying; nullptr: nothing
    Engine::Routine WaitForItsTime();
    bool TargetInReach() const;
    void Show();          // all of the request
    void ShowZoneOnly();  // until the player taps beside it
    void ShowPopup();
    void ShowPlaces();  // zone, light, arrow and hand
    void ShowZone();
    void LightWholeWords();
    void FindPlaces();
    std::vector<Engine::Rect> Taught() const;                                     // what words must not cover
    Engine::SceneObject* AlwaysInReach(const Engine::PointerEvent& event) const;  // below the finger
    Engine::SceneObject* ButtonBelow(const Engine::PointerEvent& event) const;
    void TouchAhead(Engine::PointerEvent& event);
    void FadeOut();
    void FadeComplete();
    void Block(bool blocks);
    // Runs one of the request's actions; true: the request is still the same.
    bool Run(const Actions& actions);
    void Interacted(ZoneMode mode, const Actions& actions);
    Engine::Routine Cooldown(float seconds);
    Engine::Routine Watch();
    void GiveUp(std::string_view reason);

    static constexpr int MaxVainTouches = 3;
    static constexpr float MaxIdleSeconds = 30;

    Engine::Link<TutorialInteractionZone> interactionZone{this};
    Engine::Link<Engine::SceneObject> textPopup{this}, tapToContinue{this};
    Engine::Link<Engine::Text> text{this};
    Engine::Link<TutorialHand> hand{this};
    Engine::Link<TutorialArrows> arrows{this};
    Engine::Link<Engine::CanvasGroup> tapToContinueAero{this};
    Engine::Link<TutorialBlackBlocker> flashLight{this};
    Engine::Link<Engine::Image> dogRender{this};  // who speaks
    Engine::SpriteRef bigDog, smallDog;           // on the farm and elsewhere; in a level
    float fadingDuration = 0.25f;

    Offered<TriggerSystem> triggerSystem{this};
    Offered<Audio::AudioManager> audioManager{this};
    Offered<ButtonBackController> buttonBackController{this};
    Offered<UiManager> uiManager{this};
    Engine::Self<Engine::CanvasGroup> canvasGroup{this};

    std::optional<Builder> currentBuilder;
    std::deque<Builder> builderQueue;
    int requestNumber = 0;            // of the current request: tells whether it is still the same
    Engine::Vec2 placeOfWords{0, 0};  // on the screen
    bool isActivated = false, showing = false, holding = false, isHiding = false, zoneOnly = false;
    int vainTouches = 0;
    Engine::Tween panelFading, popupScaling, hintFading;
    Engine::RoutineHandle watch;
};

}
