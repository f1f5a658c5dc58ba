#include "ui/rewards/GiftBehavior.h"

namespace Bramblewick {

static constexpr Engine::NameHash open = "Open";

void GiftBehavior::Open(Callback<> onOpened) {
    opened = std::move(onOpened);
    giftAnimator->Play(open);
    if (particles)
        particles->Play();
}

void GiftBehavior::OnStateFinished(int nameHash) {
    if (nameHash == open)
        opened.Take()();
}

}
