#include "events/StoreroomWindow.h"
#include "match3/boosters/BoosterGraphicSettings.h"
#include "sound/AudioManager.h"
#include "text/TextInitializer.h"

namespace Bramblewick::Events {

void StoreroomWindowStageBehaviour::SetStage(const StoreroomSettings::Stage& stage) {
    wins->SetText(std::to_string(stage.streak));
    word->Show(stage.streak == 1 ? "storeroom_win" : "storeroom_wins");
    booster->sprite = graphics->GetBoosterSprite(stage.boosterType);
}

void StoreroomWindowStageBehaviour::SetState(bool isUnlocked, bool isAnimated, bool isNext) {
    animator->SetBool("Next", isNext);
    std::string state = isUnlocked ? "StoreroomBoxUnlock" : "StoreroomBoxLock";
    animator->Play(isAnimated ? state : state + "edStatic", 0, 0.0f);
}

void StoreroomPanelBehaviour::OnShown() { box->sprite = storeroom->Streak() ? open : locked; }
void StoreroomPanelBehaviour::OnUpdate() {
    EventEnterPanel::OnUpdate();
    news->SetActive(storeroom->Streak() > storeroom->PreviousStreak());
}

void StoreroomWindow::Initialize(const std::any& given) {
    EventWindow::Initialize(given);
    auto* record = std::any_cast<Data>(&given);
    if (!record)
        return Corrupted();
    data = *record;
    for (std::size_t i = 0; i < stages.size(); ++i) {
        stages[i]->object().SetActive(i < data.Stages.size());
        if (i < data.Stages.size())
            stages[i]->SetStage(data.Stages[i]);
    }
}

void StoreroomWindow::Show() {
    EventWindow::Show();
    auto [low, high] = std::minmax(data.PreviousStreak, data.Streak);
    for (std::uint32_t i = 1; i <= stages.size(); ++i)
        stages[i - 1]->SetState(data.Streak >= i, low < i && i <= high, i == data.Streak + 1);
    if (data.Streak > data.PreviousStreak)
        audio->PlaySound("storeroom_box_open");
    data.PreviousStreak = data.Streak;  // when another window has lain over this one, nothing opens again
}

std::any StoreroomWindow::ExampleData() const {
    using enum Match3::BoosterType;
    return Data{{{1, PassiveSingleLineBomb}, {2, PassiveSingleAOEBomb}, {3, PassiveSingleColorBomb}}, 2, 2};
}

}
