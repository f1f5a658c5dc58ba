#include "windows/RewardWindow.h"

namespace Bramblewick {

static constexpr Engine::NameHash opening = "GiftBoxAppear";

void RewardWindow::OnAwake() {
    WindowBehaviour::OnAwake();
    CanEscape = false;
}

void RewardWindow::Initialize(const std::any& data) {
    WindowBehaviour::Initialize(data);
    auto* given = std::any_cast<Data>(&data);
    info = given ? *given : Data();
}

// The gift is closed again when another window has come over its opening.
void RewardWindow::Show() {
    WindowBehaviour::Show();
    claimButton->onClick.Remove(this);
    claimButton->onClick.Add(this, [this] { Claim(); });
    giftAnimator->Play("GiftBox");
}

void RewardWindow::Claim() {
    claimButton->onClick.Remove(this);  // a second tap does nothing
    giftAnimator->Play(opening);
    ps->Play();
}

void RewardWindow::OnStateFinished(int nameHash) {
    if (nameHash != opening)
        return;
    Submit();
    info.onComplete.Take()();
}

}
