#include "windows/FriendWindows.h"
#include "framework/core/Log.h"

namespace Bramblewick {

using namespace Engine;

static void FillRow(const FriendInfo& info, ListElement& row) {
    row.GetElement<Image>("avatar").sprite = info.Avatar;
    row.GetElement<Text>("name").SetText(info.Name);
    row.GetElement<Text>("level").SetText(std::to_string(info.Level));
}

static std::vector<FriendInfo> SomeFriends() {
    return {{"rosie", "icons/face_girl", "Rosie", 24}, {"ben", "icons/face_farmer", "Ben", 7},
        {"grandma", "icons/face_girl", "Großmutter Wilhelmine", 118}, {"tom", "icons/face_farmer", "Tom", 41}};
}

// ---- HelpRequestFriendList ----
void HelpRequestFriendList::OnAwake() {
    WindowBehaviour::OnAwake();
    okButton->onClick.Add(this, [this] { OnOKClicked(); });
    selectAllButton->onClick.Add(this, [this] { OnSelectAllClicked(); });
    closeButton->onClick.Add(this, [this] { OnCloseButtonClicked(); });
    listView->SetFillAction<Info>([](const Info& info, ListElement& row) {
        row.GetElement<Toggle>("toggle").SetOn(false);
        FillRow(info, row);
    });
}

void HelpRequestFriendList::Initialize(const std::any& data) {
    WindowBehaviour::Initialize(data);
    auto* given = std::any_cast<Data>(&data);
    SetListValues(given ? given->friends : std::vector<Info>());
    SetResourceSprite(given ? given->resource : SpriteRef());
}

void HelpRequestFriendList::OnSelectAllClicked() {
    for (auto* row : listView->Views())
        row->GetElement<Toggle>("toggle").SetOn(true);
}

void HelpRequestFriendList::OnOKClicked() {
    std::vector<std::string> selected;
    std::string names;
    for (std::size_t i = 0; i < listView->Values().size(); ++i) {
        if (!listView->Views()[i]->GetElement<Toggle>("toggle").isOn)
            continue;
        selected.push_back(std::any_cast<const Info&>(listView->Values()[i]).Id);
        names += (names.empty() ? "" : ", ") + selected.back();
    }
    Log::Info("Friends selected:{0}", names);
    FriendsSelected(selected);
    Submit();
}

std::any HelpRequestFriendList::ExampleData() const { return Data{SomeFriends(), "ui/resource_carrot"}; }

// ---- SelectFriendWindow ----
void SelectFriendWindow::OnAwake() {
    WindowBehaviour::OnAwake();
    okButton->onClick.Add(this, [this] { OnOKClicked(); });
    closeButton->onClick.Add(this, [this] { OnCloseClicked(); });
    listView->SetFillAction<Info>([this](const Info& info, ListElement& row) {
        FillRow(info, row);
        row.GetElement<Image>("highlight").SetEnabled(info.Id == selectedObjectId);
        auto& area = row.GetElement<Button>("click_area");
        area.onClick.Remove(this);
        area.onClick.Add(this, [this, id = info.Id] { Select(id); });
    });
}

void SelectFriendWindow::Initialize(const std::any& data) {
    WindowBehaviour::Initialize(data);
    selectedObjectId.clear();
    auto* friends = std::any_cast<Data>(&data);
    SetListValues(friends ? *friends : Data());
}

void SelectFriendWindow::Select(const std::string& id) {
    selectedObjectId = id == selectedObjectId ? "" : id;
    listView->Invalidate();
}

void SelectFriendWindow::OnOKClicked() {
    if (!selectedObjectId.empty()) {
        Log::Info("Friend with id {0} selected!", selectedObjectId);
        FriendSelected(selectedObjectId);
    }
    Submit();
}

std::any SelectFriendWindow::ExampleData() const { return SomeFriends(); }

}
