#pragma once
#include "tutorial/TutorialBlock.h"
#include "ui/FarmViewEventQueue.h"

namespace Bramblewick {
class EventInterceptionOverlay;
class UiManager;
namespace Farm::MapObjects::Animals {
class AnimalView;
}
}

namespace Bramblewick::Tutorial {

// A lesson at home. Its steps are mostly made of these few:
//     class FirstAnimalBuyBlock : public FarmBlock {
//         void InitImpl() override {
//             Teach("tutorial_buy_animal", {{Hold(ShowOrder::AnimalLesson, {"match_3_btn"})},
//                                              {Touch({"billboard_button"})},
//                                              {Touch({.at = "hub_button_1", .light = "billboard_item_1_element"})}});
//         }
//     };
class FarmBlock : public TutorialBlock {
protected:
    using Names = std::vector<std::string>;  // of TutorialObjects
    struct Place {
        std::string at;          // what is to be touched
        std::string light = {};  // what is lit, when it is more than that
        float words = 0;         // their height, of the screen's; 0: near the middle
        bool isLit = true;
    };
    // ---- steps ----
    // Waits for the lesson's turn, and keeps what else home has to show back until the lesson is over. Then the next
    // step hears tutorial_farm_event_activated. order: of ShowOrder. hidden: only while it has its turn, which may come
    // as late as at another return home.
    StepActivation Hold(std::int32_t order, Names hidden = {});
    // Over when it is touched. Waits for a window that isn't there yet; when the player closes that one without having
    // done what the lesson wants there, he is shown the way once more.
    StepActivation Touch(Place place);
    StepActivation LookAt(Place place);  // over at the next tap
    StepActivation Say(float height);    // words alone, at this part of the screen's height; over at the next tap
    StepActivation End();                // has only waited for its trigger

    void Teach(const std::string& block, std::vector<Step> steps);  // in InitImpl
    void ForgetOtherScenes();                                       // after it: what was ready there may be so no more
    void TakeTurn(std::int32_t order, const Names& hidden, const Callback<>& begin);
    // What the player is to touch: with arrow and light, closed by the touch. text: none, when all is said. A tap on an
    // animal does nothing by itself: give it an OnInteractionZoneClick.
    TutorialBuilder PointTo(Engine::SceneObject& target, const Place& place, const std::string& text);
    TutorialBuilder PointToAnimal(Farm::MapObjects::Animals::AnimalView& animal, const std::string& text);
    // The same for anything in the world. at: tells where it is on the screen; size: across its light, on the canvas.
    TutorialBuilder PointToPlace(
        const Engine::Object& thing, std::function<Engine::Vec2()> at, float size, const std::string& text);
    // What is only looked at; waits until it is there.
    void ShowThing(Engine::SceneObject* thing, const std::string& text, const Callback<>& dispose);
    void ShowWhereToTouch(const Place& place, const std::string& text, const Callback<>& dispose);
    void Hide(Engine::SceneObject* object);                     // until the lesson is over, whatever ends it
    Engine::SceneObject* Named(const std::string& name) const;  // what is seen under this name, anywhere
    std::string Words(const std::string& key) const;
    bool IsFarmSeen() const;  // neither window nor lesson nor close-up lies before it
    void CleanUp() override;  // hidden buttons return, and the queue goes on

    bool canWait = false;  // for another return home, when something else has been announced
    float firstLook = 2;   // seconds in which home is seen before the lesson covers it

    Reference<Farm::FarmViewEventQueue> eventQueue{this};
    Dependency<UiManager> uiManager{this};

private:
    Engine::Routine WatchTheWay();
    bool hasTurn = false;
    float look = 0;  // what is left of it
    int turn = 0;    // so many have been asked for
    std::function<void()> wayBack;
    std::vector<Engine::Ptr<Engine::SceneObject>> hiddenObjects;
    Reference<EventInterceptionOverlay> overlay{this};
};

}
