#include "ui/SellingWindow.h"
#include "engine/anim/Animator.h"
#include "engine/input/Input.h"

namespace Bramblewick {

// A thumb that has lain there for a second only holds the phone.
static bool IsTouched(Engine::World& world) {
    const double now = world.scheduler.RealNow();
    return std::ranges::any_of(world.FindService<Engine::Input>()->Pointers(),
        [&](auto& pointer) { return pointer->pressTime > now - 1; });  // -1: not pressed
}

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
    if (IsBusy() || (isAwaited && IsTouched(world())))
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
