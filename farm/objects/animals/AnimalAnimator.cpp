/*
 * Turns requests for behaviours into states of the animator, and the animator's reports into calls
 * on the current behaviour. Init fills the table of behaviours for one animal type and has to come
 * before requests by kind, which are looked up there. A request gets its callbacks and is entered
 * at once or when the present behaviour has let go. State reports arrive as name hashes, are
 * matched to the known names, and go to the public events before the current behaviour.
 */
#include "farm/objects/animals/AnimalAnimator.h"
#include "farm/objects/animals/AnimalBehaviours.h"
#include "farm/objects/animals/AnimationSequence.h"
#include "farm/world/Vocabulary.h"
#include "framework/core/Log.h"
#include <algorithm>

namespace Bramblewick::Farm::Animals {

static constexpr NameHash activeState = "ActiveState", interactionState = "PlayerInteractionState";

// Items are read in order and the first row for a behaviour wins, so an item for certain kinds has
// to stand before a general one (None) to override it. The pointers lead into `items` and last
// only while that list is unchanged.
std::vector<const BehaviourData*> AnimalAnimatorBehavioursDB::GetBehaviours(Info::AnimalType type) const {
    std::vector<const BehaviourData*> found;
    for (auto& item : items) {
        if (item.kinds != Info::AnimalArchetype::None && !Info::Has(item.kinds, Info::GetArchetype(type)))
            continue;
        for (auto& row : item.behaviours)
            if (std::ranges::find(found, row.Behaviour, &BehaviourData::Behaviour) == found.end())
                found.push_back(&row);
    }
    return found;
}

AnimalAnimator::AnimalAnimator() : current(std::make_shared<EmptyBehaviour>()) {}

void AnimalAnimator::Init(Info::AnimalType type) {
    // A second call does nothing, even with another type.
    if (std::exchange(initialized, true))
        return;
    BuildUp();
    animalType = type;
    for (auto* row : behavioursDB->GetBehaviours(type))
        loadedBehaviours.emplace(row->Behaviour, row->GenerateBehaviour(type));
}

void AnimalAnimator::PlayBehaviour(AnimalBehaviour kind, bool instantly, Callback<> onBehaviorChanged,
    Callback<> onBehaviorFinished, Callback<> onBehaviourKilled, bool forciblyEnter, bool instantlyDeferredEnter) {
    auto found = loadedBehaviours.find(kind);
    if (found == loadedBehaviours.end())
        Log::Error("Cannot find animal behaviour {0} for animal {1}", kind, animalType);
    auto behaviour = found == loadedBehaviours.end() ? std::make_shared<EmptyBehaviour>() : found->second;
    PlayBehaviour(std::move(behaviour), instantly, std::move(onBehaviorChanged), std::move(onBehaviorFinished),
        std::move(onBehaviourKilled), forciblyEnter, instantlyDeferredEnter);
}

void AnimalAnimator::PlayBehaviour(std::shared_ptr<AnimalAnimatorBehaviour> behaviour, bool instantly,
    Callback<> onBehaviorChanged, Callback<> onBehaviorFinished, Callback<> onBehaviourKilled, bool forciblyEnter,
    bool instantlyDeferredEnter) {
    // Set before the check for the same behaviour, so asking again for what already plays swaps
    // the callbacks without restarting it.
    behaviour->Animator = this;
    behaviour->OnStarted = std::move(onBehaviorChanged);
    behaviour->OnComplete = std::move(onBehaviorFinished);
    behaviour->OnKill = std::move(onBehaviourKilled);
    if (behaviour == current && !forciblyEnter)
        return;
    // The copy keeps the old behaviour alive through Exit or Kill, though `current` may be
    // replaced meanwhile.
    auto previous = current;
    // Until the old one calls back, it stays current and goes on hearing the animator's states.
    if (!instantly && !previous->IsComplete())
        return previous->Exit([this, behaviour, instantlyDeferredEnter] {
            current = behaviour;
            behaviour->Enter(instantlyDeferredEnter || animator->GetInt(activeState) == 0);
        });
    if (!previous->IsComplete())
        previous->Kill();
    current = behaviour;  // before it is entered: what it calls back may ask for the next
    auto* cared = dynamic_cast<AnimalAnimatorInteractionBehaviour*>(current.get());
    interaction = cared ? cared : &proxy;
    behaviour->Enter(true);
}

std::shared_ptr<AnimalAnimationSequence> AnimalAnimator::CreateSequence() {
    return std::make_shared<AnimalAnimationSequence>(*this);
}

void AnimalAnimator::PlaySequence(std::shared_ptr<AnimalAnimationSequence> sequence) {
    // Copied first, because the sequence is moved from in the next statement.
    auto onComplete = sequence->OnComplete, onKill = sequence->OnKill;
    PlayBehaviour(std::make_shared<CustomSequenceBehaviour>(std::move(sequence)), true, {}, std::move(onComplete),
        std::move(onKill), false, true);
}

void AnimalAnimator::Play(AnimalAnimatorState state, std::optional<float> normalizedTime) {
    animator->Play(ToText(state), 0, normalizedTime);
}
void AnimalAnimator::Play(AnimalAnimatorState state, PlayerInteractionState phase) {
    animator->Play(ToText(state) + ToText(phase));
}
void AnimalAnimator::SetActiveStateFlag(AnimalAnimatorState state) { animator->SetInt(activeState, int(state)); }
void AnimalAnimator::SetInteractionStateFlag(PlayerInteractionState phase) {
    animator->SetInt(interactionState, int(phase));
}
// A state with no entry counts as possible; only an entry that is empty says no.
bool AnimalAnimator::HasClip(AnimalAnimatorState state) const {
    auto other = animator->clips.find(ToText(state));
    return other == animator->clips.end() || !other->second.empty();
}

// The animators' names are these: nothing else is known.
static const AnimalAnimatorState* StateOf(int nameHash) {
    // Built once, at the first call, and never changed, so the pointers given out stay valid.
    static const auto states = [] {
        std::unordered_map<int, AnimalAnimatorState> all;
        auto& type = TypeOf<AnimalAnimatorState>();
        for (std::size_t i = 0; i < type.names.size(); ++i)
            all.emplace(NameHash(type.names[i]), AnimalAnimatorState(type.values[i]));
        return all;
    }();
    auto found = states.find(nameHash);
    return found == states.end() ? nullptr : &found->second;
}

void AnimalAnimator::OnStateEntered(int nameHash) {
    auto* state = StateOf(nameHash);
    if (!state)
        return;
    AnimationEntered(*state);
    // Taken after the event, so if a listener changes the behaviour, the new one hears this state.
    // The copy keeps it alive should it be replaced during its own call.
    auto held = current;
    held->OnStateEntered(*state);
}

void AnimalAnimator::OnStateExited(int nameHash) {
    auto* state = StateOf(nameHash);
    if (state)
        AnimationExited(*state);
    auto held = current;
    // Leaving a state of unknown name reaches the behaviour as BlendState finishing, while the
    // public event stays silent.
    if (state)
        held->OnStateExited(*state);
    else
        held->OnStateFinished(AnimalAnimatorState::BlendState);
}

void AnimalAnimator::OnStateFinished(int nameHash) {
    auto* state = StateOf(nameHash);
    if (state)
        AnimationFinished(*state);
    auto held = current;
    held->OnStateFinished(state ? *state : AnimalAnimatorState::BlendState);
}

}
