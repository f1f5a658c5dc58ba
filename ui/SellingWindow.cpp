#include "ui/SellingWindow.h"
#include "engine/anim/Animator.h"
#include "engine/input/Input.h"

namespace Bramblewick {

void SellingWindow::OnEnable() {
    WindowBehaviour::OnEnable();
    takesBuyers = false;
    if (auto* button = PriceButton())
        button->object().SetActive(false);  // its frame goes on taking taps: those beside a window may close it
}

void SellingWindow::OnUpdate() {
    WindowBehaviour::OnUpdate();
    if (takesBuyers)
        return;
    const double now = world().scheduler.RealNow();
    auto* button = PriceButton();
    const bool isAwaited = button && !button->object().ActiveSelf();
    if (IsBusy() || (isAwaited && world().FindService<Engine::Input>()->IsTouched()))
        restsSince = now;
    const double rest = now - restsSince;
    if (isAwaited && rest >= 0.5) {
        button->object().SetActive(true);
        button->object().parent()->GetComponent<Engine::Animator>()->Play("In");
    }
    takesBuyers = rest >= (button ? 0.8 : 0.5);
    if (button)
        button->SetEnabled(takesBuyers);  // who taps on a price that has just come hasn't seen it
}

}
