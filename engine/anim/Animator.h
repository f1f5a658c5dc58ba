#pragma once
#include "engine/scene/SceneObject.h"
#include "engine/scene/World.h"

namespace Engine {

// A name or its hash: whoever sets a parameter each frame keeps the hash. Stored files hold names only.
struct NameHash {
    int value = 0;
    constexpr NameHash(int hash) : value(hash) {}
    constexpr NameHash(std::string_view name) {
        std::uint32_t h = 2166136261u;
        for (char c : name)
            h = (h ^ std::uint8_t(c)) * 16777619u;
        value = int(h);
    }
    constexpr NameHash(const char* name) : NameHash(std::string_view(name)) {}
    NameHash(const std::string& name) : NameHash(std::string_view(name)) {}
    constexpr operator int() const { return value; }
};

struct AnimatorController;  // engine/anim/AnimatorController.h: how its files are written
class Animator;

// Runs with a state or a group of states, one instance for each animator. Written into the controller's file beside the
// state's own members, with its reflected fields: {"name":"Open", "clip":"open",
// "StateReporter":{"reportStateFinish":true}}
class StateBehaviour : public Object {
public:
    struct State {
        int nameHash;
        float length, normalizedTime;
        int layer;
        float frameRate;
    };
    virtual void OnStateEnter(Animator&, const State&) {}
    virtual void OnStateUpdate(Animator&, const State&) {}
    virtual void OnStateExit(Animator&, const State&) {}
    virtual void OnGroupEnter(Animator&) {}
    virtual void OnGroupExit(Animator&) {}
};

// Events in a clip call this on every component of the animator's object that has it.
struct IAnimationEvents {
    virtual void OnAnimationEvent(const std::string& name, const std::string& argument) = 0;
};

// Moves the objects below it as a state machine says. What no current clip touches stands at the value that it had when
// the animator first woke, and is left alone until a clip moves it. Deactivating the object starts everything anew;
// disabling only the animator holds it.
class Animator : public Component {
public:
    std::string controller;                    // "chips/cow" = animators/chips/cow.json
    float speed = 1;                           // 0 holds
    bool realTime = false;                     // goes on while the game is paused
    std::map<std::string, std::string> clips;  // other clips of the controller in place of some; "" for none

    void SetController(const std::string& name);  // and starts anew
    void SetController(std::shared_ptr<const AnimatorController> made);

    // Parameters that the controller doesn't know are ignored.
    void SetBool(NameHash name, bool value);
    void SetInt(NameHash name, int value);
    void SetFloat(NameHash name, float value);
    void SetTrigger(NameHash name);  // stays until a transition takes it
    void ResetTrigger(NameHash name);
    bool GetBool(NameHash name) const;
    int GetInt(NameHash name) const;
    float GetFloat(NameHash name) const;

    // At its next motion, in this frame where that is still to come. Without a time a state that already runs goes on.
    void Play(NameHash state, int layer = 0, std::optional<float> normalizedTime = {});
    bool HasState(NameHash state, int layer = 0) const;
    int CurrentState(int layer = 0) const;          // its name's hash
    float NormalizedTime(int layer = 0) const;      // whole rounds and a fraction
    float StateLength(int layer = 0) const;         // in seconds at the animator's speed 1
    float ClipLength(std::string_view clip) const;  // 0 when there is none
    int LayerIndex(std::string_view name) const;    // -1: none
    void SetLayerWeight(int layer, float weight);

    void SetClip(const std::string& original, const std::string& other);  // see `clips`
    void Rebind();                // everything as at first, also the moved objects
    void Advance(float seconds);  // now

    struct Machine;  // the room's own
    Animator();
    ~Animator();
    COMPONENT(Animator, Component)
    REFLECT(controller, speed, realTime, clips)
protected:
    void OnAwake() override;
    void OnEnable() override;
    void OnDisable() override;

private:
    std::shared_ptr<Machine> machine;  // held while it runs: a report may set another controller
};

// Tells the other components of the animator's object what a state does.
class StateReporter : public StateBehaviour {
public:
    struct IStateEnterHandler {
        virtual void OnStateEntered(int nameHash) = 0;
    };
    struct IStateExitHandler {
        virtual void OnStateExited(int nameHash) = 0;
    };
    struct IStateFinishedHandler {  // played through, once a round
        virtual void OnStateFinished(int nameHash) = 0;
    };

    bool reportStateEnter = false, reportStateExit = false;
    bool reportStateFinish = false;  // a state that is left early reports it too, when its exit is reported
    REFLECT(reportStateEnter, reportStateExit, reportStateFinish)

    void OnStateEnter(Animator&, const State&) override;
    void OnStateUpdate(Animator&, const State&) override;
    void OnStateExit(Animator&, const State&) override;

private:
    void Finish(Animator& animator, int nameHash);
    bool stateFinishedInThisLoop = false;
    int lastFrameNumber = -1;
};

}
