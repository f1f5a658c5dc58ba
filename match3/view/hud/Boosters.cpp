#include "match3/view/hud/Boosters.h"
#include "engine/anim/Tween.h"
#include "engine/assets/Assets.h"
#include "framework/core/Check.h"
#include "match3/boosters/BoosterInventory.h"
#include "match3/boosters/BoosterSettings.h"
#include "match3/boosters/BoosterShop.h"
#include "match3/boosters/LevelBoosterController.h"
#include "match3/view/hud/HintPanel.h"
#include "match3/view/Match3Dogs.h"
#include "match3/view/MatchLevel.h"
#include "text/Strings.h"
#include "triggers/TriggerSystem.h"

namespace Bramblewick::Match3::View {

void Boosters::OnAwake() {
    for (int i = 0; i < int(buttons.size()); ++i) {
        buttons[std::size_t(i)]->button->onClick.Add(this, [this, i] { BoosterClick(i); });
        buttons[std::size_t(i)]->lockedButton->onClick.Add(this, [this, i] { BoosterLockedClick(i); });
        buttons[std::size_t(i)]->Lock(true);
    }
    inventory->OnBoostersChanged.Add(this, [this](BoosterType, int) { UpdateSlots(); });
    inventory->OnFreeBoostersChanged.Add(this, [this] { UpdateSlots(); });
}

void Boosters::OnDestroy() {
    if (input && input->boosters == this)
        input->boosters = nullptr;
}

void Boosters::SetBoosters() {
    CancelSelected();
    offered = level->Game()->level.field.activeBoosters;
    object().SetActive(!offered.empty());
    if (auto* assets = world().FindService<Engine::Assets>(); assets && !offered.empty())
        assets->Preload({"rewards"});  // also after windows that borrowed them
    for (std::size_t i = 0; i < buttons.size(); ++i)
        buttons[i]->Lock(i >= offered.size());
    UpdateSlots();
    input->boosters = this;
}

void Boosters::UpdateSlots() {
    for (std::size_t i = 0; i < std::min(offered.size(), buttons.size()); ++i)
        buttons[i]->Show(offered[i], inventory->GetBoosterCount(offered[i]), inventory->IsFree(offered[i]));
}

int Boosters::SlotOf(BoosterType type) const {
    auto found = std::ranges::find(offered, type);
    auto slot = found - offered.begin();
    return found == offered.end() || std::size_t(slot) >= buttons.size() ? -1 : int(slot);
}

BoosterType Boosters::Selected() const {
    return selectedSlot < 0 ? BoosterType::None : offered[std::size_t(selectedSlot)];
}

// ---- taps on the bar ----
void Boosters::BoosterClick(int slot) {
    auto* game = level->Game();
    if (!game || game->level.state.Finished() || std::size_t(slot) >= offered.size())
        return;
    buttons[std::size_t(slot)]->SetHint(false);
    game->level.ui.OnUIClick();
    bool again = slot == selectedSlot;
    CancelSelected();
    auto type = offered[std::size_t(slot)];
    if (again)
        return;
    if (inventory->HasBooster(type) || inventory->IsFree(type))
        return Select(slot);
    shop->ShowBoosterPackBuyWindow(shop->GetBoosterPackType(type), {this, [this, type] {
                                                                        UpdateSlots();
                                                                        if (int bought = SlotOf(type); bought >= 0)
                                                                            Select(bought);
                                                                    }});
}

void Boosters::Select(int slot) {
    if (!level->Game() || level->Game()->level.state.Finished())
        return;  // while it was bought
    selectedSlot = slot;
    buttons[std::size_t(slot)]->SetSelected(true);
    hint->ShowTextHint(KeyFor("match3_booster_use_", Selected()), true);
    if (triggers)
        triggers->NotifyEventHappened(TriggerEvents::match3_active_booster_selected);
    if (dogs)
        dogs->OnActiveBoosterSelected();
}

void Boosters::CancelSelected() {
    if (selectedSlot < 0)
        return;
    buttons[std::size_t(std::exchange(selectedSlot, -1))]->SetSelected(false);
    input->DropSelection();  // else the next tap would be a move
    hint->Hide();
    if (dogs)
        dogs->OnActiveBoosterCancelled();
}

void Boosters::BoosterLockedClick(int slot) {
    if (std::size_t(slot) >= settings->ActiveBoosters.size())
        return;
    int opens = shop->GetBoosterUnlockLevel(settings->ActiveBoosters[std::size_t(slot)]);
    if (!saga || saga->ProceedLevel() >= opens)
        return;
    popup->CreateBuilder()
        .SetText(Strings::Of(world()).Get(PopupStringKey, opens))
        .SetOwnerTransform(&buttons[std::size_t(slot)]->object())
        .SetLifetime(PopupLifeTime)
        .Show();
}

// ---- the board ----
bool Boosters::TryApplyBooster(Point position) {
    auto type = Selected();
    if (work->ApplyBooster(type, position))
        return true;
    if (type != BoosterType::SwapChips)  // which waits for a second chip
        MissApplyBooster();
    return false;
}

bool Boosters::TryApplyBooster(Point from, Point to) {
    auto type = Selected();
    if (work->ApplyBooster(type, from, to))
        return true;
    if (type == BoosterType::SwapChips)
        MissApplyBooster();
    return false;
}

void Boosters::MissApplyBooster() {
    if (selectedSlot < 0)
        return;
    buttons[std::size_t(selectedSlot)]->Refuse();
    hint->ShowTextHint(KeyFor("match3_booster_use_", Selected()), true);
}

// ---- hints ----
void Boosters::HighlightBooster(BoosterType type) {
    if (int slot = SlotOf(type); slot >= 0 && !std::ranges::count(animatedBoosters, type))
        buttons[std::size_t(slot)]->SetHint(true);
}

void Boosters::AnimateHighlightBooster(SceneObject* selected, BoosterType type) {
    Check::NotNull(selected, "Animate Highlight Booster: no selected booster");
    animatedBoosters.push_back(type);
    StartRoutine(Jump(selected, type));
}

Routine Boosters::Jump(Ptr<SceneObject> selected, BoosterType type) {
    co_await Seconds{1};
    if (selected)
        co_await Tween::PunchScale(*selected, Vec3(0.4f), 1, 10, 0).Finished();
    animatedBoosters.erase(std::ranges::find(animatedBoosters, type));
}

void Boosters::HideBoosterHints() {
    for (auto& button : buttons)
        button->SetHint(false);
}

}
