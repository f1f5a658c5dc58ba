#include "match3/view/windows/LevelPassingWindow.h"
#include "economy/SocialController.h"
#include "framework/core/CrashPolicy.h"
#include "match3/flow/IMatch3Controller.h"
#include "match3/mechanics/Match3Loader.h"
#include "match3/model/Match3Settings.h"
#include "text/TextInitializer.h"
#include "ui/UiManager.h"

namespace Bramblewick {

using Social::ShareEvent;

void FacebookLevelPassingWindow::OnAwake() {
    button->onClick.Add(this, [this] { OnClick(); });
}

void FacebookLevelPassingWindow::OnEnable() {
    BaseBehaviour::OnEnable();
    social->onSocialStateChanged.Add(this, [this] { UpdateLabel(); });
    UpdateLabel();
}

void FacebookLevelPassingWindow::OnDisable() {
    social->onSocialStateChanged.Remove(this);
    BaseBehaviour::OnDisable();
}

void FacebookLevelPassingWindow::UpdateLabel() {
    buttonText->Show(social->IsLoggedIn() ? "facebook_button_share" : "facebook_button_connect");
}

void FacebookLevelPassingWindow::Init() {
    const bool isHard = match3->LevelDifficulty() == Match3::DifficultyLevel::Hard;
    event = isHard ? ShareEvent::HardLevelComplete : ShareEvent::LevelComplete;
    hardLevelImage->SetActive(isHard);
    messageText->SetKey(
        isHard ? "facebook_share_hardlevelcomplete_description" : "facebook_share_levelcomplete_description");
    int won = std::max(1, match3->LevelIndex() - 1);  // the win has moved the player on
    messageText->SetParameters({won});
    messageText->Fill();
    auto level = match3->LastPlayedLevel();
    Show(social->CanShare() && (isHard || won % 10 == 0) && (!level || !level->IsDebug));
}

void FacebookLevelPassingWindow::InitForFarm() {
    event = ShareEvent::LevelUp;
    hardLevelImage->SetActive(false);
    messageText->SetKey("photo_share");
    messageText->Fill();
    Show(true);  // a picture needs no page to lead to
}

void FacebookLevelPassingWindow::Show(bool visible) { object().SetActive(visible); }

void FacebookLevelPassingWindow::OnClick() {
    if (!connection->HasConnection())
        uiManager->ShowDialogWindow("NoInternetWindow", {}, TargetDialog::CURRENT);
    else if (social->IsLoggedIn())
        Share();
    else
        social->Login();
}

void FacebookLevelPassingWindow::Share() {
    Callback<Callback<>> work{this, [this](const Callback<>& endWaiting) {
                                  auto done = [this, endWaiting](bool shared) {
                                      endWaiting();
                                      Show(!shared);
                                  };
                                  social->ShareLink(event, {this, done});
                              }};
    uiManager->ShowDialogWindow("WaitingWindow", {.Data = std::move(work)}, TargetDialog::CURRENT);
}

}
