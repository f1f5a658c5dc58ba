#include "farm/view/billboard/ShopPanel.h"
#include "farm/view/billboard/BaseShopController.h"
#include "farm/world/FarmHandlers.h"
#include "farm/world/FarmViewHandlers.h"
#include "farm/world/terrain/CameraController.h"
#include "services/ButtonBackController.h"
#include "sound/AudioManager.h"
#include "text/Strings.h"
#include "triggers/TriggerSystem.h"
#include "ui/Blackout.h"
#include "ui/elements/CameraUtils.h"
#include "ui/elements/ListView.h"
#include "ui/elements/PopupData.h"
#include "ui/elements/UIToggle.h"
#include "ui/EventInterceptionOverlay.h"
#include "ui/UiManager.h"

namespace Bramblewick::Farm::UI {

using namespace Engine;
using Shop::ShopItem;
using Shop::ShopLockStatus;

// ---- the page of animals ----
void ShopTab::OnElementDragStarted(ShopItem& item) {
    if (!currentDraggingItem)
        currentDraggingItem = &item;
}

void ShopTab::OnElementDragEnded() {
    if (std::exchange(currentDraggingItem, nullptr))
        OnDragEnded();
}

// ---- the panel ----
void BaseShopPanel::OnStart() {
    animalsTab->List().SetFillAction<ShopItem*>([this](ShopItem* const& item, ListElement& row) {
        item->SetupListElement(animalsTab->List(), row, {this, [this](ShopItem& chosen) { TryBuy(chosen); }});
    });
    if (switcher)
        switcher->OnStateChanged.Add(this, [this](bool) { FillList(); });
    if (closeButton)
        closeButton->onClick.Add(this, [this] { Close(); });
    blurPanel->OnClicked.Add(this, [this] { Close(); });
    uiManager->onDialogShowingStarted.Add(this, [this] { blurPanel->Hide(0.5f); });  // a message brings its own
    uiManager->onAllDialogsClosed.Add(this, [this] {
        if (!isHidden && !isHiding)
            Darken(0.2f);  // as fast as the message's own goes
    });
    shopTransform->SetActive(!isHidden);
}

void BaseShopPanel::FillList() { animalsTab->List().SetValues(ShopItemsInfo().Animals()); }

bool BaseShopPanel::Show() {
    if (!isHidden)
        return false;
    ShopItemsInfo().UpdateAll();
    if (ShopItemsInfo().Animals().empty()) {
        uiManager->ShowTextPopup({.text = Strings::Of(world()).Get("shop_no_animals"),
            .position = GetPopupPosition(175),
            .time = 3,
            .delay = 2});  // to read it
        return false;
    }
    shopTransform->SetActive(true);
    ShopBehaviour().Open();
    ShopItemsInfo().UpdateAll();
    FillList();
    buttonBack->EscapeActions.Add(this, [this] { Close(); });
    triggerSystem->NotifyEventHappened(OpenEvent());  // a lesson may begin, which holds that key
    canvasGroup->blocksRaycasts = true;
    isHidden = false;
    animationExecuting = true;
    MovePanel(shownAt, [this] { animationExecuting = false; });
    if (switcher)
        switcher->SetIsOn(false);
    Darken(0.5f);
    Opened();
    return true;
}

void BaseShopPanel::Darken(float seconds) {
    blurPanel->IsClear = false;
    blurPanel->UpdateState();
    blurPanel->Show(seconds);
}

void BaseShopPanel::MovePanel(float to, std::function<void()> onComplete) {
    slide.Kill();
    Vec2 target = shopTransform->rect()->anchoredPosition;
    (vertical ? target.y : target.x) = to;
    slide = Tween::AnchoredMove(*shopTransform, target, moveDuration).OnComplete(this, std::move(onComplete));
}

void BaseShopPanel::Hide(bool disablePanel) {
    if (isHidden || std::exchange(isHiding, true))
        return;
    MovePanel(hiddenAt, [this, disablePanel] {
        isHidden = true;
        isHiding = false;
        if (disablePanel)
            shopTransform->SetActive(false);
    });
    canvasGroup->blocksRaycasts = animationExecuting = false;
    buttonBack->EscapeActions.Remove(this);
    OnHide();
    blurPanel->Hide(0.5f);
    audioManager->PlaySound("click_exit");
    if (std::exchange(ReshowBottomButtons, true))
        RestoreInterface();
}

void BaseShopPanel::Close() {
    if (isHidden || animationExecuting)
        return;
    Hide(true);
    ShopBehaviour().Close();
}

void BaseShopPanel::TryBuy(ShopItem& item) {
    if (animationExecuting)
        return;  // it still comes up, under a finger that tapped twice on its button
    const auto status = item.LockStatus();
    if (Has(status, ShopLockStatus::NotEnoughPlace))
        NotifyNotEnoughPlace();
    else if (Has(status, ShopLockStatus::NotEnoughMoney))
        NotifyNotEnoughResource();
    else if (item.TryBuy())
        Close();
}

// Shows the land that would give room.
void BaseShopPanel::NotifyNotEnoughPlace() {
    uiManager->ShowTextPopup({.text = Strings::Of(world()).Get("not_enough_place"),
        .position = GetPopupPosition(25),
        .textColor = Color{1, 1, 1, 1},
        .outlineColor = Color{0, 0, 0, 1},
        .time = 2.0f,
        .delay = 1.5f,
        .fontSize = 60});
    auto* area = farmControllerAreas->GetLessAnimalsToUpgradeArea();
    auto place =
        area && farmViewBuildings ? farmViewBuildings->GetCenteringPoint(area->BlockerBuildingID) : std::nullopt;
    if (!place || !cameraController)
        return;
    Close();
    overlay->Show(this);
    cameraController->CenterCamera(*place,
        {this,
            [this] {
                overlay->Hide();
                triggerSystem->NotifyEventHappened(Triggers::TriggerEvents::show_cheapest_blocker);
            }},
        true, 1);
}

Vec2 BaseShopPanel::GetPopupPosition(float offset) const {
    const float way = isHidden ? shownAt - hiddenAt : 0;  // as if it were seen
    const auto& box = shopTransform->rect()->rect;
    Vec2 above(0, box.height * 0.5f + offset);
    (vertical ? above.y : above.x) += way;
    return Vec2(shopTransform->ToWorld(Vec3(above, 0)));
}

}
