#include "match3/flow/RewardController.h"
#include "economy/Wallet.h"
#include "engine/assets/Assets.h"
#include "framework/core/Tools.h"
#include "match3/flow/IMatch3Controller.h"
#include "match3/flow/LevelWindows.h"
#include "match3/flow/RewardSettings.h"
#include "match3/mechanics/Match3Loader.h"
#include "match3/model/Match3Settings.h"
#include "services/AnalyticsVocabulary.h"
#include "services/MigrationController.h"
#include "services/Rewards.h"
#include "ui/FarmViewEvents.h"
#include "ui/rewards/RewardWindowData.h"
#include "ui/rewards/SpawnRewardItemsEvent.h"
#include "ui/UiManager.h"

namespace Bramblewick::Wishes::Rewards {

void RewardController::OnInjected() {
    DataController::OnInjected();
    AddMigrations();
}

void RewardController::Init() {
    match3->OnLevelWon.Add(this, [this](const Reward& reward) {
        // The window's pictures are decoded while the final cascade runs.
        if (auto* assets = world().FindService<Engine::Assets>(); assets && assets->decodeWhenFound)
            assets->Preload({"pictures/victory_back", "rewards"});
        if (match3->IsSagaLevel())
            Credit(reward);
    });
    match3->OnExtraCoins.Add(this, [this](int diamonds) {
        if (match3->IsSagaLevel() && diamonds > 0)
            rewards->EnrollReward({ItemType::Coin, diamonds}, Locations::RewardBox, true);
    });
    match3->OnLevelLose.Add(this, [this](bool) {
        if (!match3->IsSagaLevel())
            return;
        Data()->lastLevelWon = false;
        Data()->pendingReward = {};
        Data()->pendingBoosterReward.reset();
        Save();
    });
    sceneLoader->OnSceneLoaded.Add(this, [this](const std::string& scene) {
        sceneLoader->OnSceneLoaded.Remove(this);  // once in a run, and only when that first scene is the farm
        if (Tools::IsFarmScene(scene) && !Data()->pendingRewardAfterMigration.empty())
            ShowGift();
    });
}

Reward RewardController::GetReward() const {
    auto row = settings->GetRewardForOrder(match3->LevelIndex());
    bool hard = match3->LevelDifficulty() == Match3::DifficultyLevel::Hard;
    return {.Coins = hard ? row.hardLevelCoinsCount : row.coinsCount, .Count = row.rewardCount};
}

void RewardController::Credit(const Reward& reward) {
    rewards->EnrollReward({ItemType::Star, reward.Count}, "", true);
    if (reward.Coins > 0)
        rewards->EnrollReward({ItemType::Coin, reward.Coins}, Locations::RewardBox, true);
    auto row = settings->GetRewardForOrder(match3->LevelIndex());
    if (row.boosterCount > 0)
        rewards->EnrollReward({ConvertToItemType(row.boosterType), row.boosterCount}, Locations::RewardBox, true);
}

bool RewardController::ShowsWindow() const {
    auto level = match3->LastPlayedLevel();  // since it was won
    return !level || settings->ShouldShowRewardWindow(level->levelIndex);
}

void RewardController::ShowReward(const Reward& reward, int extraDiamonds) {
    if (!ShowsWindow())
        return GoToFarm();
    auto level = match3->LastPlayedLevel();
    Match3::VictoryWindowData won{.Coins = reward.Coins + extraDiamonds, .Stars = reward.Count};
    if (level) {
        auto row = settings->GetRewardForOrder(level->levelIndex);
        won.Booster = row.boosterType;
        won.BoosterCount = row.boosterCount;
    }
    uiManager->ShowDialogWindow("Match3VictoryWindow",
        {.Data = won, .IsClear = true, .CloseOnClick = true, .OnCloseCallback = {this, [this] { GoToFarm(); }}},
        TargetDialog::NEW);
}

// ---- diamonds for a save that an older version has left ----
void RewardController::ShowGift() {
    if (!queue)
        return;
    auto show = [this](Callback<> done) {
        uiManager->ShowDialogWindow("RewardWindow",
            {.Data = RewardWindowData{.onComplete = {this, [this] { CollectGift(); }},
                 .count = Data()->pendingRewardAfterMigration.front().Coins},
                .OnCloseCallback = done},
            TargetDialog::NEW);
    };
    queue->AddEvent(
        std::make_unique<Farm::ShowDialogWindowEvent>(Callback<Callback<>>{this, show}, Farm::ShowOrder::Story, 2.0f));
}

void RewardController::CollectGift() {
    auto& gifts = Data()->pendingRewardAfterMigration;
    if (gifts.empty())
        return;
    int diamonds = gifts.front().Coins;
    gifts.erase(gifts.begin());
    wallet->AddCoins(diamonds, Locations::RewardBox, {}, false);
    Save();
    Callback<> arrived{this, [this] { wallet->UpdateDiamondsUI(); }};
    if (queue)
        queue->AddEvent(std::make_unique<Farm::SpawnRewardItemsEvent>(
            std::vector<RewardItem>{{ItemType::Coin, diamonds}}, Farm::ShowOrder::Story, 0.0f, arrived));
    else
        arrived();
}

void RewardController::AddMigrations() {
    FollowMigrations(*migrationEvents);
    for (bool keeps : {true, false}) {
        std::string id = keeps ? "Migration_1_4_0" : "Migration_1_4_1";
        AddMigration(id + "_BeforeStart", [this, keeps] {
            auto stored = Stored();
            Reset();
            if (!stored)
                return;
            if (keeps) {
                Data()->pendingReward = stored->pendingReward;
                Data()->pendingBoosterReward = stored->pendingBoosterReward;
                Data()->lastLevelWon = stored->lastLevelWon;
            }
            Data()->pendingRewardAfterMigration = {{migrationInfo->GetCoinsReward()}};
        });
        AddMigration(id + "_Complete", [this] { Save(); });
    }
}

RewardHandler& Match3RewardProviderImpl::CurrentRewardHandler() const {
    if (!match3->IsSagaLevel() && event)
        return *event.get();
    return *farm;
}

}
