#include "match3/view/windows/StartLevelWindow.h"
#include "engine/scene/SceneManager.h"
#include "match3/boosters/BoostersSection.h"
#include "match3/flow/IMatch3Controller.h"
#include "match3/mechanics/Match3Loader.h"
#include "match3/model/Match3Settings.h"
#include "text/TextInitializer.h"
#include "triggers/TriggerSystem.h"

namespace Bramblewick::Match3 {

void Match3StartLevelWindow::Initialize(const std::any& data) {
    WindowBehaviour::Initialize(data);
    auto* given = std::any_cast<Data>(&data);
    if (!given)
        return Corrupted();
    info = *given;
    playButton->onClick.Remove(this);
    playButton->onClick.Add(this, [this] { GoToMatch3(); });
}

void Match3StartLevelWindow::Show() {
    WindowBehaviour::Show();
    auto level = match3Controller->StartedLevel();
    bool isHard = match3Controller->LevelDifficulty() == DifficultyLevel::Hard;
    auto& look = isHard ? hard : normal;
    headerImage->sprite = look.header;
    backImage->sprite = look.back;
    levelTitle->style.outlineColor = look.outline;
    levelTitle->SetText(Strings::Of(world()).Get("start_level_level", level ? level->levelIndex : 1));
    hardSign->SetActive(isHard);
    caption->object().SetActive(!isHard || info.afterLose);
    MakeRoomForSign(isHard && info.afterLose);
    caption->Show(info.afterLose ? "start_level_after_lose" : "start_level_goals");
    const bool hasLostOne = !match3Controller->IsLevelFree();
    heartPopup->SetActive(info.afterLose && match3Controller->IsSagaLevel() && (info.infinityHearts || hasLostOne));
    heartPopupIcon->sprite = info.infinityHearts ? infinityHeart : brokenHeart;
    goals->ShowTargets(match3Controller->GetLevelGoals());
    playButtonText->Show(world().scenes.ActiveScene() == "Match" ? "start_level_retry" : "start_level_play");
    panel->rect()->sizeDelta.y = (boosters->ShowBoosters() ? heightWithBoosters : height) + lowered;
}

// The sign hangs where the caption stands: with both of them everything below the sign moves down.
void Match3StartLevelWindow::MakeRoomForSign(bool room) {
    float wanted = room ? signHeight : 0, by = wanted - std::exchange(lowered, wanted);
    for (auto* part : {&caption->object(), goals->object().parent(), &boosters->object()})
        part->rect()->anchoredPosition.y -= by;
}

void Match3StartLevelWindow::Showed() {
    WindowBehaviour::Showed();
    triggerSystem->NotifyEventHappened(Triggers::TriggerEvents::saga_level_selected);
}

void Match3StartLevelWindow::GoToMatch3() {
    playButton->onClick.Remove(this);
    match3Controller->GoToMatch();
    Submit();
}

}
