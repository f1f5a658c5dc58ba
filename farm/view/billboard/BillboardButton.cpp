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

// A drag of the ground may begin on the board.
void BillboardBehaviour::OnPointerClick(Engine::PointerEvent& event) {
    if (event.eligibleForClick && !event.dragging)
        billboardController->ShowBillboardWindow();
}

}
