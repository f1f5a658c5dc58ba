#pragma once
#include "engine/anim/Animator.h"
#include "engine/anim/Easing.h"

// How animators/NAME.json is written:
// {
//   "parameters": {"Fall":false, "Tap":"trigger", "State":0, "Speed":1.0},
//   "clips": {
//     "squash": {"length":0.3, "curves":[
//         {"path":"Body", "property":"scale.y", "keys":[[0, 1], [0.1, 0.8, "OutQuad"], [0.3, 1, "OutBack"]]},
//         {"path":"Body", "property":"sprite", "keys":[[0, "board/cow_1"], [0.1, "board/cow_2"]]}],
//       "events":[{"time":0.1, "call":"Step", "argument":"left"}]}
//   },
//   "states": [{"name":"Idle", "clip":"breathe", "loop":true, "next":[{"to":"Tap", "when":["Tap"]}]},
//              {"name":"Tap", "clip":"squash", "next":"Idle"}],
//   "any": [{"to":"Fall", "when":["Fall"], "blend":0.1}],
//   "groups": [{"name":"Jumps", "entry":[{"to":"Jump1", "when":["Jump == 0"]}, {"to":"Jump2"}]}],
//   "layers": [{"name":"Hint", "weight":0, "states":[…], "any":[…]}]
// }
// Properties: position.x, angles.z, scale (all axes), scale.y, active, anchored.x, size.y; any number of a component as
// "Image.fillAmount", "Image.color.a", or without its class the first component that has the member: "color.a",
// "alpha". Texts and sprites by name change in steps. A key's third element shapes the way to it: an Ease, "Smooth"
// (the default: a soft curve through the keys) or "Step". Conditions, all of which must hold: "Fall", "!Fall", "State
// == 2", "State != 2", "Speed > 0.5", "Speed < 0.5". "next" of a state: one name (when it has played through) or a list
// of transitions; "after" holds one back until so many rounds have been played. "blend" of a controller or layer: the
// seconds that each change of its states takes, also by Play, unless a transition has its own. "base" starts from
// another controller; clips of the same name replace that one's.
namespace Engine {

struct AnimatorController {
    struct Parameter {
        enum Kind : std::uint8_t { Bool, Int, Float, Trigger } kind;
        int hash;
        float value;
    };
    struct Condition {
        int parameter;
        enum Test : std::uint8_t { Is, IsNot, Equal, NotEqual, Greater, Less } test;
        float value;
    };
    struct Transition {
        int to = -1;  // a state, or a group as -2 - its index
        std::vector<Condition> when;
        float after = 0, blend = 0;  // rounds; seconds
        bool again = false;          // of any: also from the state that it leads to
    };
    enum class Way : std::uint8_t { Smooth, Step, Eased };
    struct Key {
        float time, value;
        Way way;
        Ease ease;
        float slope;
        std::string text;
    };
    struct Curve {
        int property;
        std::vector<Key> keys;
        float At(float time) const;
        const std::string& TextAt(float time) const;
    };
    struct Event {
        float time;
        std::string call, argument;
    };
    struct Clip {
        std::string name;
        float length = 0, frameRate = 60;
        std::vector<Curve> curves;
        std::vector<Event> events;
    };
    struct Property {
        std::string path, name;
    };
    using Behaviours = std::vector<std::pair<std::string, Json>>;
    struct State {
        std::string name;
        int hash = 0, clip = -1, group = -1;
        float length = 1, speed = 1;                    // length: without a clip
        int speedParameter = -1, offsetParameter = -1;  // floats: a factor, and the share of a round to begin at
        bool loop = false;
        std::vector<Transition> next;
        Behaviours behaviours;
    };
    struct Group {
        std::string name;
        std::vector<Transition> entry;
        Behaviours behaviours;
    };
    struct Layer {
        std::string name;
        float weight = 1;
        float blend = 0;        // seconds, of Play
        bool additive = false;  // adds what its clips differ from their first keys
        int start = 0;
        std::vector<State> states;
        std::vector<Group> groups;
        std::vector<Transition> any;
    };
    std::string source;
    std::vector<Parameter> parameters;
    std::vector<Clip> clips;
    std::vector<Property> properties;  // all that the clips move
    std::vector<Layer> layers;

    int FindParameter(int hash) const;  // each -1 when there is none
    int FindClip(std::string_view name) const;
    static std::shared_ptr<const AnimatorController> Parse(
        std::string_view text, std::string source, const AnimatorController* base = nullptr);  // throws JsonError
};

// Classes of state behaviours that controllers may name.
void AddStateBehaviour(World& world, std::string_view name, const Type& type, std::unique_ptr<StateBehaviour> (*make)(),
    void* (*whole)(StateBehaviour*));
template <class T> void AddStateBehaviour(World& world) {
    AddStateBehaviour(
        world, typeId<T>.ShortName(), TypeOf<T>(),
        []() -> std::unique_ptr<StateBehaviour> { return std::make_unique<T>(); },
        [](StateBehaviour* b) -> void* { return static_cast<T*>(b); });
}

}
