#include "match3/view/windows/NoLivesWindow.h"
#include "engine/anim/Tween.h"
#include "framework/core/Tools.h"
#include "framework/link/TimerManager.h"
#include "match3/flow/IMatch3Lives.h"
#include "text/Strings.h"
#include "text/TextInitializer.h"

namespace Bramblewick::Match3 {

using namespace Engine;

void Match3NoLivesWindow::Initialize(const std::any& data) {
    WindowBehaviour::Initialize(data);
    auto* given = std::any_cast<Data>(&data);
    if (!given)
        return Corrupted();
    info = *given;
    refilled = false;
    price->SetText(std::to_string(info.Price));
    buttonRefill->onClick.Remove(this);
    buttonRefill->onClick.Add(this, [this] { RefillLives(); });
}

void Match3NoLivesWindow::Show() {
    WindowBehaviour::Show();
    UpdateVisuals();
}

void Match3NoLivesWindow::UpdateMe() {
    if (!refilled)
        UpdateVisuals();
}

void Match3NoLivesWindow::UpdateVisuals() {
    bool noLives = lives->HasNoLives(), infinite = lives->HasInfiniteLives();
    auto timer = infinite ? lives->InfiniteLivesTimer() : lives->TimerData();
    hearts->SetActive(!infinite);
    infinityIcon->SetActive(infinite);
    brokenHeart->SetActive(noLives && !infinite);
    timeHearts->SetActive(timer != nullptr);
    hearts->parent()->rect()->sizeDelta.y = timer ? 732 : 430;
    title->Show(noLives && !infinite ? "match3_nolives_window_title_none" : "match3_nolives_window_title");
    timerTitle->Show(infinite ? "match3_nolives_window_infinity_timer_title" : "match3_nolives_window_time_title");
    description->Show(infinite ? "match3_nolives_window_description_infinity"
            : noLives          ? "match3_nolives_window_description_no_lives"
                               : "match3_nolives_window_description_exist_lives");
    buttonRefill->object().parent()->SetActive(noLives && !infinite);
    buttonOk->object().parent()->SetActive(!noLives || infinite);
    if (timer)
        timerText->SetText(Tools::GetTimeString(Strings::Of(world()), timer->RemainingTimeSpan()));
    ShowHearts(float(lives->Lives()) + (timer && !infinite ? std::clamp(1 - timer->Progress(), 0.0f, 0.99f) : 0));
}

void Match3NoLivesWindow::ShowHearts(float count) {
    for (auto& heart : hearts->children()) {
        auto& fill = *heart->GetComponentInChildren<Image>("Fill");
        fill.fillAmount = std::clamp(count, 0.0f, 1.0f);
        fill.color.a = count < 1 ? 0.4f : 1;  // still growing: nobody may take it for a life
        heart->FindChild("Rim")->SetActive(count >= 1);
        heart->FindChild("Hat")->SetActive(info.IsAdventure);
        count -= 1;
    }
}

void Match3NoLivesWindow::RefillLives() {
    if (refilled)
        return;
    info.OnBuy({this, [this] {
                    if (!std::exchange(refilled, true))
                        StartRoutine(ShowAnimationBuy());
                }});
}

// One heart after the other fills; then the way is free.
Routine Match3NoLivesWindow::ShowAnimationBuy() {
    buttonRefill->onClick.Remove(this);
    int full = 0;
    for (auto& heart : hearts->children()) {
        ShowHearts(float(++full));
        Tween::PunchScale(*heart, Vec3(0.25f), 0.35f, 3).RealTime();
        co_await RealSeconds{0.12f};
    }
    co_await RealSeconds{0.5f};
    Submit();
}

}
