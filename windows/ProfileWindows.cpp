#include "windows/ProfileWindows.h"
#include "economy/UserController.h"
#include "ui/elements/Indicators.h"
#include "ui/UiManager.h"

namespace Bramblewick {

// ---- ProfileWindow ----
void ProfileWindow::Initialize(const std::any& data) {
    WindowBehaviour::Initialize(data);
    renameConfirmButton->onClick.Remove(this);
    renameConfirmButton->onClick.Add(this, [this] { ConfirmName(); });
    editNameButton->onClick.Remove(this);
    editNameButton->onClick.Add(this, [this] { EditName(); });
}

void ProfileWindow::Show() {
    WindowBehaviour::Show();
    renameText->SetText(user->Name());
}

void ProfileWindow::EditName() { renameText->Focus(); }

void ProfileWindow::ConfirmName() {
    auto name = renameText->Name();
    if (name.empty())
        return;
    user->SetName(name);
    Submit();
}

// ---- UserProfileDialog ----
void UserProfileDialog::OnAwake() {
    WindowBehaviour::OnAwake();
    avatarButton->onClick.Add(
        this, [this] { uiManager->ShowDialogWindow("AvatarListDialog", {}, TargetDialog::CURRENT); });
}

void UserProfileDialog::Initialize(const std::any& data) {
    WindowBehaviour::Initialize(data);
    auto* given = std::any_cast<Data>(&data);
    info = given ? *given : Data();
    UpdateMe();
}

// What is typed into the field changes nothing.
void UserProfileDialog::UpdateMe() {
    avatarImage->sprite = info.avatar;
    if (userName->text != info.name)
        userName->SetText(info.name);
}

// ---- AvatarListDialog ----
void AvatarListDialog::OnAwake() {
    WindowBehaviour::OnAwake();
    submitButton->onClick.Add(this, [this] { user->SetAvatar("Avatar/avatar1"); });
}

// ---- ConnectFacebookRewardWindow ----
void ConnectFacebookRewardWindow::Initialize(const std::any& data) {
    WindowBehaviour::Initialize(data);
    auto* given = std::any_cast<Data>(&data);
    if (!given)
        return Corrupted();
    rewardCountText->SetText(std::to_string(given->CoinsCount));
}

}
