#include "match3/model/AnimationEvents.h"
#include "match3/model/AnimationQueue.h"

namespace Bramblewick::AnimationQueue {

StoredCall* AnimationEvents::Take(Moment moment, int step) {
    auto& free = timeline->freeCallbacks;
    if (!free) {
        constexpr int many = 256;
        auto& block = timeline->callbackBlocks.emplace_back(std::make_unique<StoredCall[]>(many));
        for (int i = 0; i < many; ++i)
            block[i].next = std::exchange(free, &block[i]);
    }
    auto* c = std::exchange(free, free->next);
    c->next = nullptr;
    c->moment = moment;
    c->step = std::uint8_t(step);
    awaited |= std::uint8_t(1u << moment);
    (last ? last->next : first) = c;
    last = c;
    return c;
}

void AnimationEvents::Call(Moment moment, int step) {
    // What a callback adds for this same moment comes too late.
    for (auto *c = first, *end = last; c; c = c == end ? nullptr : c->next)
        if (c->moment == moment && (moment != Stepped || c->step == step)) {
            ++timeline->events;
            c->call(c->captured);
        }
}

void AnimationEvents::GiveBack() {
    last = nullptr;
    awaited = 0;
    while (auto* c = first) {
        first = c->next;
        if (c->destroy)
            c->destroy(c->captured);
        c->next = std::exchange(timeline->freeCallbacks, c);
    }
}

struct Group {  // lives as long as its members' callbacks
    explicit Group(Timeline& t, int members) : events(t), left{members, members, members} {}
    AnimationEvents events;
    int left[3];
    void Notify(AnimationEvents::Moment moment, int which) {
        if (--left[which] == 0)
            events.Notify(moment);
    }
};

AnimationEvents& SynchronizedEvents(AnimationEvents& a, AnimationEvents& b) {
    auto group = std::make_shared<Group>(a.GetTimeline(), 2);
    for (auto* member : {&a, &b})
        member->OnStart([group] { group->Notify(AnimationEvents::Started, 0); })
            .OnFinish([group] { group->Notify(AnimationEvents::Finished, 1); })
            .AfterAll([group] { group->Notify(AnimationEvents::Over, 2); });
    return group->events;
}

AnimationEvents& EventsSequence(AnimationEvents& first, std::function<AnimationEvents&()> next) {
    auto group = std::make_shared<Group>(first.GetTimeline(), 1);
    first.OnStart([group] { group->Notify(AnimationEvents::Started, 0); }).OnFinish([group, next = std::move(next)] {
        next().OnFinish([group] { group->Notify(AnimationEvents::Finished, 1); }).AfterAll([group] {
            group->Notify(AnimationEvents::Over, 2);
        });
    });
    return group->events;
}

}
