/*
 * Plays a controller's state machine on a scene object. Advance first moves the layers through
 * their states, with transitions, clip events and behaviour reports on the way, then builds one
 * pose from all layers and writes the values that changed. Parameters, queries and Play work on
 * the Machine that holds this running state. Reports can call back into the animator and even
 * replace its controller, so the Machine is held while it runs and stops once it is dropped.
 */
#include "engine/anim/AnimatedProperty.h"
#include "engine/anim/Animators.h"
#include <cmath>

namespace Engine {

using Controller = AnimatorController;

// The running side of one controller. Layers point into data, which the shared pointer keeps
// alive; bound, parameters and clips have the same indices as the controller's own lists.
struct Animator::Machine {
    struct Layer {
        const Controller::Layer* data;
        std::vector<std::vector<std::unique_ptr<StateBehaviour>>> behaviours, groupBehaviours;  // by state, by group
        float weight = 1;
        int state = -1;
        double rounds = 0;  // of the state, with their fraction
        int wanted = -1;    // by Play
        std::optional<float> wantedTime;
    };
    // first is the value found when the machine was made, now the pose being built, and written
    // what was last handed to the property.
    struct Bound {
        AnimatedProperty property;
        float first = 0, now = 0, written = 0, before = 0;  // before: where a blend began
        std::string firstText, writtenText;
    };

    Animator& animator;
    std::shared_ptr<const Controller> data;
    std::vector<float> parameters;
    std::vector<Layer> layers;
    std::vector<Bound> bound;
    std::vector<int> clips;  // after replacements; -1: none
    float blend = 0, blendLength = 0;
    bool advancing = false, dropped = false;

    Machine(Animator& a, std::shared_ptr<const Controller> c) : animator(a), data(std::move(c)) {
        auto& room = Animators::Of(a);
        auto make = [&](const Controller::Behaviours& list) {
            std::vector<std::unique_ptr<StateBehaviour>> made;
            for (auto& [name, members] : list)
                if (auto one = room.MakeBehaviour(name, members, data->source))
                    made.push_back(std::move(one));
            return made;
        };
        for (auto& l : data->layers) {
            auto& layer = layers.emplace_back();
            layer.data = &l;
            for (auto& s : l.states)
                layer.behaviours.push_back(make(s.behaviours));
            for (auto& g : l.groups)
                layer.groupBehaviours.push_back(make(g.behaviours));
        }
        bound.resize(data->properties.size());
        for (std::size_t i = 0; i < bound.size(); ++i) {
            auto& b = bound[i];
            try {
                b.property = AnimatedProperty::Find(a.object(), data->properties[i].path, data->properties[i].name);
            } catch (const std::exception& error) {
                a.world().journal.Write(Severity::Error,
                    data->source + ": " + data->properties[i].path + ' ' + data->properties[i].name + ": " +
                        error.what());
                // The entry keeps its slot although nothing was found, because curves refer to
                // bound by index; writes to it do nothing.
                continue;
            }
            if (b.property.IsText())
                b.firstText = b.writtenText = b.property.ReadText();
            else
                b.first = b.now = b.written = b.property.Read();
        }
        ReplaceClips();
        Reset();
    }

    void ReplaceClips() {
        clips.resize(data->clips.size());
        for (std::size_t i = 0; i < clips.size(); ++i) {
            auto other = animator.clips.find(data->clips[i].name);
            // Looked up once, not as a chain: with a replaced by b and b by c, a state of clip a
            // plays b. A negative result leaves the state without a clip, running for its own
            // length.
            clips[i] = other == animator.clips.end() ? int(i) : data->FindClip(other->second);
        }
    }

    void Reset() {
        parameters.clear();
        for (auto& p : data->parameters)
            parameters.push_back(p.value);
        for (auto& l : layers) {
            l.weight = l.data->weight;
            // Drops the states without exit reports and leaves the scene's values alone; Rebind
            // restores those before it comes here.
            l.state = l.wanted = -1;
            l.rounds = 0;
        }
        blend = blendLength = 0;
    }

    const Controller::Clip* ClipOf(const Controller::State& s) const {
        int clip = s.clip < 0 ? -1 : clips[std::size_t(s.clip)];
        return clip < 0 ? nullptr : &data->clips[std::size_t(clip)];
    }
    float Length(const Controller::State& s) const {
        auto* clip = ClipOf(s);
        return clip ? clip->length : s.length;
    }
    StateBehaviour::State Describe(std::size_t layer, double rounds) const {
        auto& l = layers[layer];
        auto& s = l.data->states[std::size_t(l.state)];
        auto* clip = ClipOf(s);
        return {s.hash, Length(s), float(rounds), int(layer), clip ? clip->frameRate : 60};
    }
    bool Gone() const { return dropped || !animator.IsActiveAndEnabled(); }

    template <class F> void Tell(std::vector<std::unique_ptr<StateBehaviour>>& list, F&& call) {
        // Checked before each call, since one behaviour may set another controller, after which
        // the rest must hear nothing more.
        for (auto& b : list)
            if (!dropped)
                Guard(animator.world(), "state behaviour", [&] { call(*b); });
    }

    // ---- Transitions ----
    bool Holds(const std::vector<Controller::Condition>& all) const {
        for (auto& c : all) {
            float value = parameters[std::size_t(c.parameter)];
            bool holds = c.test == Controller::Condition::Is ? value != 0
                : c.test == Controller::Condition::IsNot     ? value == 0
                : c.test == Controller::Condition::Equal     ? value == c.value
                : c.test == Controller::Condition::NotEqual  ? value != c.value
                : c.test == Controller::Condition::Greater   ? value > c.value
                                                             : value < c.value;
            if (!holds)
                return false;
        }
        return true;
    }
    // Called only for a transition that is taken; a trigger tested by one that isn't taken stays
    // set.
    void TakeTriggers(const Controller::Transition& t) {
        for (auto& c : t.when)
            if (data->parameters[std::size_t(c.parameter)].kind == Controller::Parameter::Trigger)
                parameters[std::size_t(c.parameter)] = 0;
    }

    // Reports go out in a fixed order: state exit, group exit, group enter, state enter. A target
    // of -2 or less means a group, numbered -2 - target, so -2 is group 0 and -5 is group 3.
    void Enter(std::size_t index, int target, std::optional<float> at, float blendSeconds) {
        auto& l = layers[index];
        if (l.state >= 0) {
            auto info = Describe(index, l.rounds);
            Tell(l.behaviours[std::size_t(l.state)], [&](auto& b) { b.OnStateExit(animator, info); });
        }
        int from = l.state < 0 ? -1 : l.data->states[std::size_t(l.state)].group;
        int to = target <= -2 ? -2 - target : l.data->states[std::size_t(target)].group;
        if (from != to && from >= 0)
            Tell(l.groupBehaviours[std::size_t(from)], [&](auto& b) { b.OnGroupExit(animator); });
        if (to >= 0 && (from != to || target <= -2))
            Tell(l.groupBehaviours[std::size_t(to)], [&](auto& b) { b.OnGroupEnter(animator); });
        if (target <= -2) {  // its behaviours may just have chosen the way in
            auto& entry = l.data->groups[std::size_t(to)].entry;
            auto way = std::find_if(entry.begin(), entry.end(), [&](auto& t) { return Holds(t.when); });
            // When no way in holds, the last one serves as the default, so entry must not be
            // empty, and its target must be the index of a state.
            if (way == entry.end())
                way = entry.end() - 1;
            TakeTriggers(*way);
            target = way->to;
        }
        // An exit or group report may have replaced the controller; the old machine must then
        // enter nothing more.
        if (dropped)
            return;
        // Starts from the pose last built, even amid another blend, so that an interrupted blend
        // doesn't jump. All layers share this one blend. Without blend seconds a running blend
        // goes on.
        if (blendSeconds > 0) {
            for (auto& b : bound)
                b.before = b.now;
            blend = blendLength = blendSeconds;
        }
        l.state = target;
        auto& s = l.data->states[std::size_t(target)];
        l.rounds = at ? *at : s.offsetParameter >= 0 ? parameters[std::size_t(s.offsetParameter)] : 0;
        auto info = Describe(index, l.rounds);
        Tell(l.behaviours[std::size_t(target)], [&](auto& b) { b.OnStateEnter(animator, info); });
    }

    // The state runs on to that many rounds; its clip's events on the way are called.
    void Run(std::size_t index, double to, bool includeStart) {
        auto& l = layers[index];
        auto& s = l.data->states[std::size_t(l.state)];
        double from = std::exchange(l.rounds, to);
        auto* clip = ClipOf(s);
        if (!clip || clip->events.empty())
            return;
        int state = l.state;
        // From 0.9 to 1.2 with a one-second clip, an event at 0.1 is skipped in round 0 and called
        // in round 1, at 1.1. A state that doesn't loop has only round 0.
        for (double round = std::floor(from); round <= std::floor(to) && (s.loop || round < 1); ++round)
            for (auto& e : clip->events) {
                double at = round + double(e.time) / clip->length;
                // The start belongs to the step before, which has already called its events; only
                // a state just entered includes it, or an event at time 0 would be lost. Running
                // backwards calls none.
                if (at > to || (includeStart ? at < from : at <= from))
                    continue;
                auto& parts = animator.object().components();
                for (std::size_t i = 0; i < parts.size(); ++i)
                    if (auto* receiver = static_cast<IAnimationEvents*>(parts[i]->As(&typeId<IAnimationEvents>)))
                        Guard(animator.world(), "animation event",
                            [&] { receiver->OnAnimationEvent(e.call, e.argument); });
                if (Gone() || l.state != state)
                    return;
            }
    }

    // Spends left seconds, possibly across several states. A pass either carries out Play, or
    // looks for the next transition, runs up to it and enters its target with the time that
    // remains.
    void AdvanceLayer(std::size_t index, double left) {
        auto& l = layers[index];
        bool entered = false;
        if (l.state < 0 && l.wanted < 0) {
            Enter(index, l.data->start, {}, 0);
            entered = true;
        }
        // The cap ends a frame in which transitions that need no time lead round in a circle.
        for (int changes = 0; changes < 16 && !Gone(); ++changes) {
            if (l.wanted >= 0) {
                int wanted = std::exchange(l.wanted, -1);
                if (wanted != l.state || l.wantedTime) {
                    Enter(index, wanted, l.wantedTime, l.data->blend);
                    entered = true;
                }
                continue;
            }
            auto& s = l.data->states[std::size_t(l.state)];
            // Rounds per second: a state of 2 seconds at speed 1 gives 0.5.
            double rate =
                double(s.speed) * (s.speedParameter >= 0 ? parameters[std::size_t(s.speedParameter)] : 1) / Length(s);
            const Controller::Transition* next = nullptr;
            double need = 0;
            // The first of these that holds goes before the state's own transitions and needs no
            // waiting. Unless again is set, one that leads to the current state or group is passed
            // over; it would otherwise restart on each pass while its condition holds.
            for (auto& t : l.data->any)
                if ((t.to != l.state || t.again) && !(t.to <= -2 && s.group == -2 - t.to && !t.again) &&
                    Holds(t.when)) {
                    next = &t;
                    break;
                }
            if (!next)
                for (auto& t : s.next) {
                    // At round 0.5 with after 0.9 and a rate of 0.5, the wait is 0.8 seconds; from
                    // a frame of 1 second, 0.2 is left for the next state. A state that stands
                    // still or runs backwards waits infinitely, which no frame covers.
                    double wait = t.after > l.rounds ? (rate > 0 ? (t.after - l.rounds) / rate : INFINITY) : 0;
                    // The shortest wait wins, and the earlier in the list when equal. The small
                    // margin forgives rounding, and the min below keeps it from making left
                    // negative.
                    if (wait <= left + 1e-6 && Holds(t.when) && (!next || wait < need)) {
                        next = &t;
                        need = std::min(wait, left);
                    }
                }
            int state = l.state;
            Run(index, next ? std::max(l.rounds, need > 0 ? double(next->after) : 0) : l.rounds + left * rate, entered);
            entered = false;
            if (Gone())
                return;
            // A StateReporter would see 1.0 as frame 1 again. At 0.9999 of a one-second clip with
            // 60 frames it sees frame 60 and can report the finish.
            if (next && need > 0)
                l.rounds -= 1e-4;  // the last moment of this round, not the first of the next
            if (!next || need > 0) {
                auto info = Describe(index, l.rounds);
                Tell(l.behaviours[std::size_t(state)], [&](auto& b) { b.OnStateUpdate(animator, info); });
            }
            if (Gone())
                return;
            left -= need;
            // Play goes before the transition, whose triggers stay set. Without a transition Run
            // has already used the whole frame, so nothing may be left for the state asked for.
            if (l.wanted >= 0) {  // a report asked for another state
                if (!next)
                    left = 0;
                continue;
            }
            if (!next)
                return;
            TakeTriggers(*next);
            Enter(index, next->to, {}, next->blend);
            entered = true;
        }
    }

    // ---- The pose ----
    void Lay(const Layer& l, float weight) {
        auto& s = l.data->states[std::size_t(l.state)];
        auto* clip = ClipOf(s);
        if (!clip || weight <= 0)
            return;
        // A loop at 2.25 rounds shows 0.25; a state without loop at 1.7 stays on its last moment,
        // 1.
        double rounds = s.loop ? l.rounds - std::floor(l.rounds) : std::clamp(l.rounds, 0.0, 1.0);
        float time = float(rounds * clip->length);
        // A layer is laid over the result of those before it: with weight 0.25, now 2 and a curve
        // at 4 give 2.5. An additive layer adds the distance from the first key instead: from 1 to
        // 1.1 at weight 0.5 adds 0.05. Texts change over above weight 0.5, as do switches in
        // layers that aren't additive.
        for (auto& curve : clip->curves) {
            auto& b = bound[std::size_t(curve.property)];
            if (b.property.IsText()) {
                if (weight > 0.5f)
                    text[std::size_t(curve.property)] = &curve.TextAt(time);
            } else if (l.data->additive)
                b.now += (curve.At(time) - curve.keys[0].value) * weight;
            else if (b.property.IsSwitch())
                b.now = weight > 0.5f ? curve.At(time) : b.now;
            else
                b.now += (curve.At(time) - b.now) * weight;
        }
    }

    std::vector<const std::string*> text;
    void Pose(float seconds) {
        text.assign(bound.size(), nullptr);
        // Building from first in each frame keeps additive layers from piling up and lets a value
        // that no clip touches any longer go back.
        for (auto& b : bound)
            b.now = b.first;
        // Layer 0 is laid at full weight, whatever SetLayerWeight gave it.
        for (std::size_t i = 0; i < layers.size(); ++i)
            if (layers[i].state >= 0)
                Lay(layers[i], i ? layers[i].weight : 1);
        if (blendLength > 0) {
            blend -= seconds;
            float old = std::max(0.0f, blend / blendLength);
            // Eases in and out: with a quarter of the blend left, the old pose counts 0.25 * 0.25
            // * 2.5, about 0.16.
            old = old * old * (3 - 2 * old);
            for (auto& b : bound)
                if (!b.property.IsSwitch())
                    b.now += (b.before - b.now) * old;
            if (blend <= 0)
                blendLength = 0;
        }
        // A write can wake other code, for example through SetActive, and so replace the
        // controller; hence the test of dropped on each turn.
        for (std::size_t i = 0; i < bound.size() && !dropped; ++i) {
            auto& b = bound[i];
            if (b.property.IsText()) {
                auto& value = text[i] ? *text[i] : b.firstText;
                if (value != b.writtenText)
                    b.property.WriteText(b.writtenText = value);
            } else if (b.now != b.written)
                b.property.Write(b.written = b.now);
        }
    }

    // A report that calls Advance again returns at once, and Busy clears the flag even when an
    // exception leaves. Speed scales the states but not the blend, which runs on plain seconds.
    void Advance(float seconds) {
        if (advancing)
            return;
        struct Busy {
            bool& flag;
            Busy(bool& f) : flag(f) { flag = true; }
            ~Busy() { flag = false; }
        } busy(advancing);
        for (std::size_t i = 0; i < layers.size() && !Gone(); ++i)
            AdvanceLayer(i, double(seconds) * animator.speed);
        if (!Gone())
            Pose(seconds);
    }
};

Animator::Animator() = default;
Animator::~Animator() = default;

void Animator::OnAwake() {
    if (!machine && !controller.empty())
        SetController(controller);
}
void Animator::OnEnable() { Animators::Of(*this).Add(*this); }
void Animator::OnDisable() {
    Animators::Of(*this).Remove(*this);
    if (machine && !object().ActiveInHierarchy())
        machine->Reset();
}

void Animator::SetController(const std::string& name) {
    controller = name;
    SetController(name.empty() ? nullptr : Animators::Of(*this).Find(name));
}
void Animator::SetController(std::shared_ptr<const AnimatorController> made) {
    if (machine) {
        // Must come before the new Machine is made, which reads its first values from the scene:
        // otherwise the old controller's pose would count as the resting state. dropped then stops
        // the old machine if it is still running.
        Rebind();
        machine->dropped = true;
    }
    machine = made ? std::make_shared<Machine>(*this, std::move(made)) : nullptr;
}

void Animator::Advance(float seconds) {
    if (auto held = machine)  // a report may replace it
        held->Advance(seconds);
}

void Animator::Rebind() {
    if (!machine)
        return;
    for (auto& b : machine->bound) {
        if (b.property.IsText()) {
            if (b.writtenText != b.firstText)
                b.property.WriteText(b.writtenText = b.firstText);
        } else if (b.written != b.first)
            b.property.Write(b.written = b.first);
    }
    machine->Reset();
}

void Animator::SetClip(const std::string& original, const std::string& other) {
    clips[original] = other;
    // The rounds stay as they are, so a running state goes on at the same fraction of the other
    // clip.
    if (machine)
        machine->ReplaceClips();
}

// ---- Parameters ----
static void Set(Animator::Machine* machine, NameHash name, float value) {
    int i = machine ? machine->data->FindParameter(name) : -1;
    if (i >= 0)
        machine->parameters[std::size_t(i)] = value;
}
static float Get(const Animator::Machine* machine, NameHash name) {
    int i = machine ? machine->data->FindParameter(name) : -1;
    return i < 0 ? 0 : machine->parameters[std::size_t(i)];
}
void Animator::SetBool(NameHash name, bool value) { Set(machine.get(), name, value); }
// Parameters are stored as floats, so whole numbers are exact up to 16777216, and GetInt cuts off
// a fraction: 2.9 gives 2.
void Animator::SetInt(NameHash name, int value) { Set(machine.get(), name, float(value)); }
void Animator::SetFloat(NameHash name, float value) { Set(machine.get(), name, value); }
void Animator::SetTrigger(NameHash name) { Set(machine.get(), name, 1); }
void Animator::ResetTrigger(NameHash name) { Set(machine.get(), name, 0); }
bool Animator::GetBool(NameHash name) const { return Get(machine.get(), name) != 0; }
int Animator::GetInt(NameHash name) const { return int(Get(machine.get(), name)); }
float Animator::GetFloat(NameHash name) const { return Get(machine.get(), name); }

// ---- States ----
static int FindState(const Animator::Machine* machine, int hash, int layer) {
    if (!machine || layer < 0 || layer >= int(machine->layers.size()))
        return -1;
    auto& states = machine->layers[std::size_t(layer)].data->states;
    auto found = std::find_if(states.begin(), states.end(), [&](auto& s) { return s.hash == hash; });
    return found == states.end() ? -1 : int(found - states.begin());
}
static const Animator::Machine::Layer* Running(const Animator::Machine* machine, int layer) {
    if (!machine || layer < 0 || layer >= int(machine->layers.size()))
        return nullptr;
    auto& l = machine->layers[std::size_t(layer)];
    // Null until the layer has entered a state, so the queries below give 0 before the first
    // motion.
    return l.state < 0 ? nullptr : &l;
}

void Animator::Play(NameHash state, int layer, std::optional<float> normalizedTime) {
    int found = FindState(machine.get(), state, layer);
    if (found < 0) {
        if (machine)
            world().journal.Write(
                Severity::Warning, object().FullPath() + ": " + machine->data->source + " has no such state to play");
        return;
    }
    auto& l = machine->layers[std::size_t(layer)];
    l.wanted = found;
    l.wantedTime = normalizedTime;
}
bool Animator::HasState(NameHash state, int layer) const { return FindState(machine.get(), state, layer) >= 0; }
int Animator::CurrentState(int layer) const {
    auto* l = Running(machine.get(), layer);
    return l ? l->data->states[std::size_t(l->state)].hash : 0;
}
float Animator::NormalizedTime(int layer) const {
    auto* l = Running(machine.get(), layer);
    return l ? float(l->rounds) : 0;
}
float Animator::StateLength(int layer) const {
    auto* l = Running(machine.get(), layer);
    // Takes a replaced clip into account, while ClipLength goes by the given name alone.
    return l ? machine->Length(l->data->states[std::size_t(l->state)]) : 0;
}
float Animator::ClipLength(std::string_view clip) const {
    int found = machine ? machine->data->FindClip(clip) : -1;
    return found < 0 ? 0 : machine->data->clips[std::size_t(found)].length;
}
int Animator::LayerIndex(std::string_view name) const {
    for (std::size_t i = 0; machine && i < machine->layers.size(); ++i)
        if (machine->layers[i].data->name == name)
            return int(i);
    return -1;
}
void Animator::SetLayerWeight(int layer, float weight) {
    if (machine && layer >= 0 && layer < int(machine->layers.size()))
        machine->layers[std::size_t(layer)].weight = weight;
}

// ---- Reports ----
template <class T> static void Deliver(Animator& animator, void (T::*call)(int), int nameHash) {
    auto& parts = animator.object().components();
    for (std::size_t i = 0; i < parts.size(); ++i)
        if (auto* handler = static_cast<T*>(parts[i]->As(&typeId<T>)))
            Guard(animator.world(), "state report", [&] { (handler->*call)(nameHash); });
}

void StateReporter::Finish(Animator& animator, int nameHash) {
    if (std::exchange(stateFinishedInThisLoop, true))
        return;
    Deliver(animator, &IStateFinishedHandler::OnStateFinished, nameHash);
}
void StateReporter::OnStateEnter(Animator& animator, const State& s) {
    stateFinishedInThisLoop = false;
    // -1 is below any frame number, so the first update can't look like a wrap.
    lastFrameNumber = -1;
    if (reportStateEnter)
        Deliver(animator, &IStateEnterHandler::OnStateEntered, s.nameHash);
}
void StateReporter::OnStateExit(Animator& animator, const State& s) {
    if (!reportStateExit)
        return;
    Deliver(animator, &IStateExitHandler::OnStateExited, s.nameHash);
    if (reportStateFinish)
        Finish(animator, s.nameHash);
}
void StateReporter::OnStateUpdate(Animator& animator, const State& s) {
    if (!reportStateFinish)
        return;
    float frames = std::floor(s.length * s.frameRate + 1e-3f);
    int frame = int(std::floor((s.normalizedTime - std::floor(s.normalizedTime)) * s.length * s.frameRate)) + 1;
    // A long step can jump over the last frame: going from 28 to 2 counts as a wrap and still
    // reports the finish.
    bool wrapped = frame < lastFrameNumber;
    if (float(frame) >= frames || wrapped)
        Finish(animator, s.nameHash);
    // Cleared after Finish, or a round already reported on its last frame would be reported again
    // at the wrap.
    if (wrapped)
        stateFinishedInThisLoop = false;
    lastFrameNumber = frame;
}

}
