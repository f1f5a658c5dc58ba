#include "farm/view/billboard/BillboardWindowItem.h"
#include "text/TextInitializer.h"

namespace Bramblewick::Farm::Billboard {

using namespace Engine;

void BillboardWindowItem::Initialize(const DataElement& current, const DataElement& last, Action onAction) {
    currentInfo = current;
    lastInfo = last;
    animationExecute = false;
    button->onClick.Remove(this);
    button->onClick.Add(this, [this, onAction] { onAction(currentInfo, button->object(), currentInfo.GoOver); });
    icon->sprite = current.Icon;
    iconCheck->Play("Static");
    animator->Play("Static");
    SetDynamicData(last);
    if (IsChangeProgress()) {
        button->object().SetActive(false);
        iconCheck->object().SetActive(false);
    }
}

bool BillboardWindowItem::IsChangeProgress() const {
    return currentInfo.CurrentLevel != lastInfo.CurrentLevel || currentInfo.State != lastInfo.State;
}

void BillboardWindowItem::SetDynamicData(const DataElement& info) {
    const bool isDone = info.State == BillboardWindowItemState::Complete;
    textButton->SetText(std::to_string(info.Price));
    textTitle->Show(info.Text);
    iconCheck->object().SetActive(isDone);
    button->object().SetActive(!isDone);
    done->SetActive(isDone);
}

// ---- what has changed ----
Routine BillboardWindowItem::ExecuteItemAnimation() {
    co_await ExecuteHideItemAnimation();
    co_await ExecuteShowItemAnimation();
}

Routine BillboardWindowItem::ExecuteHideItemAnimation() {
    animationExecute = false;
    animator->Play("Hide");
    co_await Until{[this] { return animationExecute; }};
}

Routine BillboardWindowItem::ExecuteShowItemAnimation() {
    animationExecute = false;
    animator->Play("Show");
    co_await Until{[this] { return animationExecute; }};
}

void BillboardWindowItem::OnStateFinished(int nameHash) {
    const bool hidden = nameHash == NameHash("Hide");
    if (hidden) {
        SetDynamicData(currentInfo);
        iconCheck->object().SetActive(false);
    }
    if (hidden || nameHash == NameHash("Show"))
        animationExecute = true;
}

void BillboardWindowItem::ExecuteCheckIconAnimation() {
    if (currentInfo.State != BillboardWindowItemState::Complete)
        return;
    iconCheck->object().SetActive(true);
    iconCheck->Play("Show");
}

}
