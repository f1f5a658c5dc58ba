#pragma once
#include "ui/elements/ListView.h"
#include "ui/WindowBehaviour.h"

namespace Bramblewick {

// One friend, as a row of the windows below.
struct FriendInfo {
    std::string Id;
    Engine::SpriteRef Avatar;
    std::string Name;
    int Level = 0;
};

// Asks several friends for a resource: each row has a box to tick.
class HelpRequestFriendList : public WindowBehaviour {
public:
    using Info = FriendInfo;
    struct Data {
        std::vector<Info> friends;
        Engine::SpriteRef resource;  // what is asked for
    };
    Engine::Event<const std::vector<std::string>&> FriendsSelected;  // their ids, in the list's order

    void SetListValues(const std::vector<Info>& friends) { listView->SetValues(friends); }
    void SetResourceSprite(Engine::SpriteRef sprite) { resourceImage->sprite = std::move(sprite); }
    void OnOKClicked();
    void OnSelectAllClicked();
    void OnCloseButtonClicked() { Cancel(); }

    void Initialize(const std::any& data) override;
    std::any ExampleData() const override;
    COMPONENT(HelpRequestFriendList, WindowBehaviour)
    REFLECT(listView, resourceImage, okButton, selectAllButton, closeButton)
protected:
    void OnAwake() override;

private:
    Engine::Link<ListView> listView{this};
    Engine::Link<Engine::Image> resourceImage{this};
    Engine::Link<Engine::Button> okButton{this}, selectAllButton{this}, closeButton{this};
};

// Lets the player pick one friend; a second tap on him takes it back.
class SelectFriendWindow : public WindowBehaviour {
public:
    using Info = FriendInfo;
    using Data = std::vector<Info>;
    Engine::Event<const std::string&> FriendSelected;  // his id

    void SetListValues(const std::vector<Info>& friends) { listView->SetValues(friends); }
    void OnOKClicked();
    void OnCloseClicked() { Cancel(); }

    void Initialize(const std::any& data) override;
    std::any ExampleData() const override;
    COMPONENT(SelectFriendWindow, WindowBehaviour)
    REFLECT(listView, okButton, closeButton)
protected:
    void OnAwake() override;

private:
    void Select(const std::string& id);
    Engine::Link<ListView> listView{this};
    Engine::Link<Engine::Button> okButton{this}, closeButton{this};
    std::string selectedObjectId;  // none: empty
};

}
