#include "windows/FriendFarmPanel.h"
#include "economy/ResourceInventoryController.h"
#include "economy/Wallet.h"

namespace Bramblewick::UI {

void FriendFarmPanel::OnAwake() {
    feedBtnObject->GetComponentInChildren<Engine::Button>()->onClick.Add(this, [this] { HandleFeedBtnClick(); });
    exitButton->onClick.Add(this, [this] { HandleExitBtnClick(); });
}

void FriendFarmPanel::Show() {
    object().SetActive(true);
    StopRoutine(refreshing);
    refreshing = StartRoutine(Refresh());
    UpdateFeedBtnState();
}

void FriendFarmPanel::UpdateFeedBtnState() {
    if (state)
        SetFeedBtnState(state->IsAnimalsHungry());
}

Engine::Routine FriendFarmPanel::Refresh() {
    for (;; co_await Engine::Seconds{1}) {
        moneyText->SetText(std::to_string(goods->Stars()));
        diamondsText->SetText(std::to_string(wallet->Diamonds()));
        if (farmName)
            farmNameText->SetText(farmName->Name());
    }
}

}
