#include "farm/view/billboard/BillboardButton.h"

namespace Bramblewick::Farm::Billboard {

void BillboardButton::OnAwake() {
    button->onClick.Add(this, [this] {
        controller->ShowBillboardWindow();
        animator->Play("Static");
    });
    controller->ChangeStateNotification.Add(this, [this] { Refresh(); });
}

void BillboardButton::OnStart() {
    object().SetActive(controller->IsAvailable());
    Refresh();
}

void BillboardButton::Refresh() {
    const bool calls = controller->IsExistNotification();
    notification->SetActive(calls);
    animator->Play(calls ? "Active" : "Static");
}

void BillboardBehaviour::OnTap(Engine::PointerEvent&) { billboardController->ShowBillboardWindow(); }

}
