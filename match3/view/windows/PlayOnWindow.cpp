#include "match3/view/windows/PlayOnWindow.h"
#include "economy/Wallet.h"
#include "match3/boosters/BoosterGraphicSettings.h"
#include "match3/mechanics/Boosters.h"
#include "text/TextInitializer.h"
#include "triggers/TriggerSystem.h"

namespace Bramblewick::Match3 {

using namespace Engine;

void Match3PlayOn::Initialize(const std::any& data) {
    WindowBehaviour::Initialize(data);
    auto* given = std::any_cast<Data>(&data);
    if (!given || !given->OnBuy)
        return Corrupted();
    CanEscape = false;  // the level would be lost by a slip
    info = *given;
    bought = false;
    buttonBuy->onClick.Remove(this);
    buttonBuy->onClick.Add(this, [this] { Buy(); });
    wallet->OnCoinsChanged.Remove(this);
    wallet->OnCoinsChanged.Add(this, [this](int diamonds) { coins->SetText(std::to_string(diamonds)); });
}

// Praise only where it is true: two thirds of each thing that was wanted are there.
static bool IsNear(const std::vector<LevelGoal>& goals) {
    return std::ranges::all_of(goals, [](auto& goal) { return 3 * goal.Done() >= 2 * goal.Target(); });
}

void Match3PlayOn::Show() {
    WindowBehaviour::Show();
    nearness->Show(IsNear(info.Goals) ? "match3_play_on_title" : "match3_play_on_missing");
    goals->ShowProgress(info.Goals);
    coins->SetText(std::to_string(wallet->Diamonds()));
    price->SetText(std::to_string(info.Pack.price));
    ShowPack();
    triggerSystem->NotifyEventHappened(Triggers::TriggerEvents::play_on_opened);
}

void Match3PlayOn::ShowPack() {
    int count = 0;
    std::vector<BoosterType> others;
    for (auto type : info.Pack.elements)
        if (int n = BoosterRules::MovesOf(type))
            count += n;
        else
            others.push_back(type);
    moves->SetActive(count > 0);
    movesCount->SetText("+" + std::to_string(count));
    std::size_t i = 0;
    for (auto& place : boosters->children()) {
        place->SetActive(i < others.size());
        if (i < others.size())
            place->GetComponentInChildren<Image>("Icon")->sprite = boosterGraphics->GetBoosterSprite(others[i]);
        ++i;
    }
    const float scale = others.size() > 2 ? 0.86f : 1;  // so that three and the moves stay on their card
    boosters->parent()->SetLocalScale({scale, scale, 1});
}

void Match3PlayOn::Buy() {
    if (bought)
        return;
    info.OnBuy({this, [this] {
                    if (!std::exchange(bought, true))
                        Submit();
                }});
}

std::any Match3PlayOn::ExampleData() const {
    LevelGoal apples({.type = GoalType::Chip, .target = 30, .chip = ChipType::Red});
    apples.Update(26);
    LevelGoal stones({.type = GoalType::Blocker, .target = 6, .blocker = BlockerType::Stone});
    stones.Update(6);
    return Data{
        .Pack = {.elements = {BoosterType::Moves, BoosterType::EscalationLineBomb, BoosterType::EscalationAOEBomb},
            .price = 90},
        .Goals = {apples, stones},
        .OnBuy = {this, [](Callback<>) {}}};
}

}
