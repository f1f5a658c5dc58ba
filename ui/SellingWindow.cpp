#include "ui/SellingWindow.h"
#include "engine/anim/Animator.h"
#include "engine/input/Input.h"

namespace Bramblewick {

void SellingWindow::OnEnable() {
    WindowBehaviour::OnEnable();
    takesBuyers = false;
    if (priceButton)
        priceButton->object().SetActive(false);  // its frame goes on taking taps: those beside a window may close it
}

void SellingWindow::OnUpdate() {
    WindowBehaviour::OnUpdate();
    if (takesBuyers)
        return;
    const double now = world().scheduler.RealNow();
    const bool isAwaited = priceButton && !priceButton->object().ActiveSelf();
    if (IsBusy() || (isAwaited && world().FindService<Engine::Input>()->IsTouched()))
        restsSince = now;
    const double rest = now - restsSince;
    if (isAwaited && rest >= 0.5) {
        priceButton->object().SetActive(true);
        priceButton->object().parent()->GetComponent<Engine::Animator>()->Play("In");
    }
    takesBuyers = rest >= (priceButton ? 0.8 : 0.5);
    if (priceButton)
        priceButton->SetEnabled(takesBuyers);  // who taps on a price that has just come hasn't seen it
}

}
