#pragma once
#include "ui/rewards/RewardWindowData.h"
#include "ui/WindowBehaviour.h"

namespace Bramblewick {

class FocusableInputField;
namespace User {
class UserController;
}

// The player's name, to be changed.
class ProfileWindow : public WindowBehaviour {
public:
    void Initialize(const std::any& data) override;
    void Show() override;
    COMPONENT(ProfileWindow, WindowBehaviour)
    REFLECT(renameConfirmButton, renameText, editNameButton)
private:
    void EditName();
    void ConfirmName();
    Engine::Dependency<User::UserController> user{this};
    Engine::Link<Engine::Button> renameConfirmButton{this}, editNameButton{this};
    Engine::Link<FocusableInputField> renameText{this};
};

// Somebody's name and picture; a tap on the picture leads to the list of pictures.
class UserProfileDialog : public WindowBehaviour {
public:
    struct Data {
        std::string name;
        Engine::SpriteRef avatar;
    };
    void Initialize(const std::any& data) override;
    void UpdateMe() override;
    std::any ExampleData() const override { return Data{"Rosie", "icons/face_girl"}; }
    COMPONENT(UserProfileDialog, WindowBehaviour)
protected:
    void OnAwake() override;

private:
    Engine::Dependency<class UiManager> uiManager{this};
    Engine::Child<Engine::InputField> userName{this, "UserName"};
    Engine::Child<Engine::Image> avatarImage{this, "AvatarImage"};
    Engine::Child<Engine::Button> avatarButton{this, "AvatarImage"};
    Data info;
};

// The pictures that a player may take for himself: one, so far.
class AvatarListDialog : public WindowBehaviour {
public:
    COMPONENT(AvatarListDialog, WindowBehaviour)
    REFLECT(submitButton)
protected:
    void OnAwake() override;

private:
    Engine::Dependency<User::UserController> user{this};
    Engine::Link<Engine::Button> submitButton{this};
};

// Thanks for the first sign-in, with its diamonds.
class ConnectFacebookRewardWindow : public WindowBehaviour {
public:
    using Data = ConnectFacebookRewardData;
    void Initialize(const std::any& data) override;
    std::any ExampleData() const override { return Data{100}; }
    COMPONENT(ConnectFacebookRewardWindow, WindowBehaviour)
    REFLECT(rewardCountText)
private:
    Engine::Link<Engine::Text> rewardCountText{this};
};

}
