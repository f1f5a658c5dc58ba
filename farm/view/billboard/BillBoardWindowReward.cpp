#include "farm/view/billboard/BillBoardWindowReward.h"
#include "ui/Bubble.h"
#include "ui/elements/BarFill.h"
#include "ui/rewards/FlyingInterfaceItemObject.h"
#include "ui/rewards/IObjectRewardProvider.h"

namespace Bramblewick::Farm::Billboard {

using namespace Engine;

void BillBoardWindowReward::Initialize(const BillboardData& info) {
    filling.Kill();
    auto& rewards = info.CurrentStateArea.Rewards;
    flyingObject->object().SetActive(!rewards.empty());
    animator->Play("Static");
    buttonGift->onClick.Remove(this);
    if (!rewards.empty())
        buttonGift->onClick.Add(this, [this, rewards] { ShowPopup(rewards); });
    ShowProgress(float(info.LastStateArea.CurrentCountStarsOnZone), info.CurrentStateArea.MaxCountStarsOnZone);
}

void BillBoardWindowReward::ShowProgress(float stars, int all) {
    FillBar(*progressBar, all ? stars / float(all) : 0);
    progressText->SetText(std::to_string(std::lrint(stars)) + "/" + std::to_string(all));
}

void BillBoardWindowReward::ExecuteBarAnimation(const BillboardData& info, float duration) {
    auto& now = info.CurrentStateArea;
    filling.Kill();
    filling = Tween::Value(this, float(info.LastStateArea.CurrentCountStarsOnZone), float(now.CurrentCountStarsOnZone),
        duration, [this, all = now.MaxCountStarsOnZone](float stars) {
            ShowProgress(stars, all);
        }).RealTime();
}

void BillBoardWindowReward::ShowPopup(const std::vector<RewardItem>& rewards) {
    if (popup->IsShowed())
        return;
    std::vector<SceneObject*> icons;
    for (auto& reward : rewards)
        if (auto* icon = objectRewardProvider->CreateRewardItemObject(reward))
            icons.push_back(icon);
    std::vector<Ptr<SceneObject>> made(icons.begin(), icons.end());
    popup->CreateBuilder()
        .SetMode(BubbleMode::CustomIcon)
        .SetIcons(icons)
        .SetLifetime(5)
        .SetOnHide({this,
            [made] {
                for (auto& icon : made)
                    if (icon)
                        icon->Destroy();
            }})
        .Show();
}

void BillBoardWindowReward::HidePopup() { popup->Hide(); }

void BillBoardWindowReward::ExecuteAnimation(Callback<FlyingInterfaceItemObject*> onComplete) {
    animator->Play("PreFly");
    Tween::Wait(this, 0.25f).RealTime().OnComplete(this, [this, onComplete] {
        auto* copy = objectRewardProvider->CreateFlyingObject(*flyingObject);
        copy->TrySomeAnimation("PreFlyEnd");
        Tween::ScaleTo(copy->object(), copy->object().localScale() * 2.4f, copy->FlyTime).RealTime();
        flyingObject->object().SetActive(false);
        onComplete(copy);
    });
}

}
