#include "match3/view/hud/LevelEnd.h"
#include "match3/view/MatchLevel.h"
#include "text/Strings.h"

namespace Bramblewick::Match3::View {

using Outcome = Match3GameController::Outcome;

void LevelEnd::OnAwake() {
    root->SetActive(false);
    goOn->onClick.Add(this, [this] { GoOn(); });
}

void LevelEnd::OnStart() {
    level->onLevelEnd.Add(this, [this](Outcome how) { Show(how); });
}

void LevelEnd::Show(Outcome how) {
    auto& strings = Strings::Of(world());
    bool won = how == Outcome::Won;
    if (won && level->Number() == saga->ProceedLevel())
        saga->GoToNext();  // which chooses the next one
    else
        choice->next = {.level = level->Number() + won};
    choice->next.skin = level->Skin();
    wonPart->SetActive(won);
    lostPart->SetActive(!won);
    title->SetText(strings.Get(won ? "level_complete_message" : "match3_out_of_moves"));
    goOnLabel->SetText(won ? strings.Get("match3_level", choice->next.level) : strings.Get("match3_try_again"));
    root->SetActive(true);
}

void LevelEnd::GoOn() {
    root->SetActive(false);
    if (player->Location() != PlayerLocation::Nowhere && level->Game()->GetOutcome() == Outcome::Won)
        transfer->GoToPlayerLocation();
    else
        level->Play(choice->next);
}

}
