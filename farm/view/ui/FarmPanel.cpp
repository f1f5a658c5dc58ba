#include "farm/view/ui/FarmPanel.h"
#include "economy/ResourceInventoryController.h"
#include "economy/Wallet.h"
#include "farm/view/ui/PlayMatch3Button.h"
#include "framework/core/Tools.h"
#include "framework/link/TimerManager.h"
#include "match3/flow/IMatch3Lives.h"
#include "services/ButtonBackController.h"
#include "text/Strings.h"
#include "ui/elements/AlphaFadeElement.h"
#include "ui/rewards/FlyingInterfaceItemObject.h"
#include "ui/rewards/IObjectRewardProvider.h"
#include "ui/UiManager.h"

namespace Bramblewick::Farm::UI {

using namespace Engine;

void FarmPanel::OnStart() {
    ShowStars(resourceInventory->Stars());
    ShowDiamonds(wallet->Diamonds());
    resourceInventory->ResourceChanged(Wishes::Resource::Star).Add(this, [this](int count) { ShowStars(count); });
    wallet->OnCoinsChanged.Add(this, [this](int count) { ShowDiamonds(count); });
    starsButton->onClick.Add(this, [this] { CoinBtnClicked(); });
    openBankButton->onClick.Add(this, [this] { DiamondBtnClicked(); });
    lifeButton->onClick.Add(this, [this] { lives->ShowNoMoreLivesDialog({}); });
    buttonBackController->EscapeActions.Add(this, [this] { uiManager->ShowExitGameWindow(); });
}

void FarmPanel::OnDestroy() { buttonBackController->EscapeActions.Remove(this); }

void FarmPanel::OnUpdate() {
    if (initialized)
        ShowLives();
}

void FarmPanel::Init() {
    initialized = true;
    livesTimerText->SetText("");  // found now: a window may take the counter away for a while
    ShowLives();
}

UiElement* FarmPanel::Match3ButtonElement() const { return match3Button->GetComponent<UiElement>(); }

void FarmPanel::UpdateData() {
    match3Button->UpdateData();
    if (initialized)
        ShowLives();
}

// ---- counters ----

void FarmPanel::UpdateCurrencyResource(int amount) { ShowStars(amount); }
void FarmPanel::UpdateCoins(int amount) { ShowDiamonds(amount); }

void FarmPanel::ShowStars(int count) {
    lastMoney = count;
    moneyText->SetText(std::to_string(count));
}

void FarmPanel::ShowDiamonds(int count) {
    lastDiamonds = count;
    diamondText->SetText(std::to_string(count));
}

void FarmPanel::BringDiamonds() {
    constexpr int most = 5;  // pictures for any sum
    const int shown = lastDiamonds, missing = wallet->Diamonds() - shown;
    const int count = std::min(missing, most);
    for (int i = 1; i <= count; ++i) {
        auto* flying = flights->CreateFlyingObject(*diamond);
        flying->object().SetWorldPosition(object().WorldPosition());
        Callback<> arrived{this, [this, now = shown + missing * i / count] {
                               ShowDiamonds(std::min(now, wallet->Diamonds()));  // some may be spent already
                           }};
        flights->TryFlyObject(*flying, diamond->object(), {true, arrived, 0.12f * float(i)});
    }
}

void FarmPanel::ShowLives() {
    auto& strings = Strings::Of(world());
    bool infinite = lives->HasInfiniteLives();
    infinityHearts->SetActive(infinite);
    livesText->object().SetActive(!infinite);
    livesPlusObj->SetActive(!infinite && lives->HasNoLives());  // only then are lives sold
    auto timer = infinite ? lives->InfiniteLivesTimer() : lives->TimerData();
    if (!infinite)
        livesText->SetText(std::to_string(lives->Lives()));
    if (!infinite && lives->AreLivesFull())
        livesTimerText->SetText(strings.Get("farm_panel_health_full"));
    else if (timer)
        livesTimerText->SetText(Tools::GetTimeString(strings, timer->RemainingTimeSpan()));
}

// ---- out of the way ----

void FarmPanel::SetLocked(bool locked) {
    auto& group = *editModeDisableGroup;
    group.blocksRaycasts = !locked;
    if (locked)
        group.interactable = false;
    lockFade.Kill();
    lockFade = Tween::To(&group, group.alpha, locked ? 0.0f : 1.0f, 0.5f).OnComplete(this, [&group, locked] {
        group.interactable = !locked;  // no sooner: a second tap on the close-up's cross lands here
    });
    if (!locked)
        BringDiamonds();  // an animal that grew in the close-up has brought some
}

void FarmPanel::SetHidden(bool hidden) {
    canvasGroup->blocksRaycasts = !hidden;
    fade.Kill();
    fade = Tween::To(canvasGroup.get(), canvasGroup->alpha, hidden ? 0.0f : 1.0f, 0.3f);
}

void FarmPanel::SetInteractable(bool state) { canvasGroup->interactable = canvasGroup->blocksRaycasts = state; }

void FarmPanel::SetEnableEditMode(bool isEnable) {
    if (std::exchange(isItEditMode, isEnable) == isEnable)
        return;
    editModeDisableGroup->interactable = !isEnable;
    match3Button->SetInteractable(!isEnable);
}

}
