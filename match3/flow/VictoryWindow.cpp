#include "match3/flow/VictoryWindow.h"
#include "economy/ResourceInventoryController.h"
#include "economy/Wallet.h"
#include "engine/scene/SceneManager.h"
#include "match3/boosters/BoosterGraphicSettings.h"
#include "ui/rewards/ObjectRewardProvider.h"

namespace Bramblewick {

using namespace Engine;

void Match3VictoryDogs::OnStart() {
    DoAfterDelay(0.3f, [this] { audio->PlaySound("match3_win_big_dog_lick"); });
}

void Match3VictoryDogs::PlayTapAnimation() {
    for (auto& shown : onTapEnableObjects)
        shown->SetActive(onTapEnable);
    for (auto& one : animators)
        one->SetTrigger("Tap");
    audio->PlaySound("match3_win_big_dog_bark");
}

void Match3VictoryWindow::OnAwake() {
    WindowBehaviour::OnAwake();
    CanEscape = false;
}

void Match3VictoryWindow::ShowBalance(int missingCoins, int missingStars) {
    panelCoins->SetText(std::to_string(std::max(0, wallet->Diamonds() - missingCoins)));
    panelStars->SetText(std::to_string(std::max(0, goods->Stars() - missingStars)));
}

// The third card, for which the other two move together.
void Match3VictoryWindow::ShowBoosters(const RewardData& reward) {
    bool any = reward.BoosterCount > 0;
    auto& card = *rewardBoosters->object().parent();
    card.SetActive(any);
    auto place = [&](Engine::Text& number, float x) {
        auto& one = *number.object().parent();
        one.rect()->anchoredPosition.x = x;
        one.rect()->sizeDelta.x = any ? 250.0f : 340.0f;
        one.RectChanged();
    };
    place(*rewardStars, any ? -264.0f : -190.0f);
    place(*rewardCoins, any ? 0.0f : 190.0f);
    if (!any)
        return;
    rewardBoosters->SetText("+" + std::to_string(reward.BoosterCount));
    boosterIcon->sprite = boosterGraphics->GetBoosterSprite(reward.Booster);
}

void Match3VictoryWindow::Initialize(const std::any& data) {
    WindowBehaviour::Initialize(data);
    auto* reward = std::any_cast<RewardData>(&data);
    if (!reward)
        return Corrupted();
    leaving = false;
    rewardCoins->SetText("+" + std::to_string(reward->Coins));
    rewardStars->SetText("+" + std::to_string(reward->Stars));
    ShowBoosters(*reward);
    ShowBalance(reward->Coins, reward->Stars);
    tapToContinueSceneObject->SetActive(true);
    share->Init();
}

void Match3VictoryWindow::Show() {
    WindowBehaviour::Show();
    if (dogs)
        return;
    if (auto* friends = world().scenes.FindTemplate("windows/VictoryDogs"))
        dogs = world().scenes.Instantiate(*friends, object().FindChild("Panel/Friends"), "VictoryDogs");
}

// A tap first counts up; the window goes once that has been seen.
void Match3VictoryWindow::Close(const Callback<>&) {
    if (std::exchange(leaving, true))
        return;
    tapToContinueSceneObject->SetActive(false);
    share->Show(false);
    animator->SetTrigger("Rewarding");
    if (dogs)
        dogs->GetComponentInChildren<Match3VictoryDogs>()->PlayTapAnimation();
}

void Match3VictoryWindow::OnStateFinished(int nameHash) {
    if (nameHash == NameHash("Rewarding")) {
        ShowBalance(0, 0);
        for (auto* counter : {panelCoins.get(), panelStars.get()})
            ObjectRewardProvider::AnimateTargetReaction(*counter->object().parent(), {});
    } else if (nameHash == NameHash("Disappearance")) {
        if (dogs)
            dogs->Destroy();
        dogs = nullptr;
        WindowBehaviour::Close({});
    }
}

}
