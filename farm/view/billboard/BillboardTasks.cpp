#include "economy/SagaModificator.h"
#include "farm/care/WishesSequence.h"
#include "farm/view/billboard/BillboardController.h"
#include "farm/world/BuildingSettings.h"
#include "farm/world/ShopItem.h"
#include "farm/world/Wish.h"
#include "framework/core/Log.h"
#include "text/Strings.h"
#include "ui/elements/CameraUtils.h"
#include "ui/elements/PopupData.h"
#include "ui/SystemWindow.h"
#include "ui/UiManager.h"

// The board's controller: what is on the board, and how a task is carried out.
namespace Bramblewick::Farm::Billboard {

using namespace Engine;
using Shop::ShopLockStatus;
using State = BillboardWindowState;
using ItemState = BillboardWindowItemState;

template <class T> static std::string KeyOf(T kind, std::string_view end) {
    std::string key = ToText(kind);
    for (auto& letter : key)
        letter = char(std::tolower(static_cast<unsigned char>(letter)));
    return key.append(end);
}

static bool NothingButMoney(ShopLockStatus status) { return (int(status) & ~int(ShopLockStatus::NotEnoughMoney)) == 0; }

std::optional<WindowOptions> BillboardController::GetBillboardWindowOptions(
    bool updateLastStateArea, bool onLoadScene) {
    auto* area = CurrentArea();
    auto board = area ? MakeBoard(*area) : MakeUnlockBoard(settings->GetAreas().front());
    if (!board && area) {  // all of this land is done
        if (auto* next = AreaAfter(*area)) {
            board = MakeUnlockBoard(*next);
        } else if (updateLastStateArea && !onLoadScene) {
            uiManager->ShowSystemWindow({.Data = SystemWindow::Data{.type = "complete_tasks_farm"}}, TargetDialog::NEW);
        }
    }
    if (!board)
        return {};
    auto last = lastStateArea;
    if (!last || last->NameArea != board->NameArea || board->State == State::UnlockArea)
        last = board;
    else if (last->State == State::UnlockArea)
        board->State = State::UnlockAreaCompleted;
    if (updateLastStateArea)
        lastStateArea = board;
    return WindowOptions{.Data = BillboardData{std::move(*last), std::move(*board),
                             {this, [this](int stars) { CheckPossibleActionInBillboard(stars); }}}};
}

std::optional<StateArea> BillboardController::MakeUnlockBoard(const Area& area) {
    auto main = MainBuildingOf(area);
    if (!main)
        return {};
    const auto blocker = area.BlockerBuildingID;
    DataElement task;
    task.GoOver = {this, [this, blocker] { RemoveBlocker(blocker); }};
    task.CanGoOver = [this, blocker] {
        return blockers->IsEnoughAnimalsCountToRemoveBlocker(blocker) && blockers->HasPreviousBlockerRemoved(blocker);
    };
    task.State = ItemState::Buy;
    task.Icon = icons->GetBuildingIcon(blocker);
    task.Price = area.UnlockPrice;
    task.Text = KeyOf(*main, "_name_1_billboard_unlock");
    return StateArea{.Elements = {std::move(task)},
        .NameArea = KeyOf(*main, "_name_1"),
        .Rewards = area.Rewards,
        .State = State::UnlockArea};
}

std::optional<StateArea> BillboardController::MakeBoard(const Area& area) {
    auto main = MainBuildingOf(area);
    auto* building = main ? FindBuilding(*main) : nullptr;
    if (!building) {
        Log::Error("The land {0} has no main building", area.Name);
        return {};
    }
    StateArea board{.NameArea = KeyOf(*main, "_name_1"), .Rewards = area.Rewards, .State = State::Progress};
    for (auto& entry : AnimalsOf(area))
        AddAnimal(board, entry);
    AddBuilding(board, *building);
    if (Data()->RewardMustBeTaken) {
        board.State = State::CompleteReward;
        board.CollectReward = {this, [this](FlyingInterfaceItemObject* gift) { CollectReward(gift); }};
    } else if (std::ranges::all_of(board.Elements, [](auto& task) { return task.State == ItemState::Complete; })) {
        return {};
    } else if (std::ranges::count(Data()->finishedAreas, area.Name)) {
        board.Rewards.clear();  // they were given before an update brought more to do
    }
    return board;
}

void BillboardController::AddAnimal(StateArea& board, const AnimalEntry& entry) {
    auto* animal = FindAnimal(entry.Type);
    const auto grows = wishes->GetAnimalWishes(entry.Type);
    const int level = animal ? animal->Info().Level : -1;
    const auto kind = entry.Type;
    DataElement task{.CurrentLevel = 3, .MaxLevel = 3, .Icon = entry.ShopSprite, .Price = 1};
    if (!animal) {
        task.State = ItemState::Buy;
        task.CurrentLevel = 0;
        task.Price = entry.Cost;
        task.GoOver = {this, [this, kind] { BuyAnimal(kind); }};
        task.CanGoOver = [this, kind] {
            auto* offer = FindOffer(kind);
            return offer && NothingButMoney(offer->LockStatus());
        };
    } else if (!animal->IsFullyUpgraded()) {
        task.State = ItemState::Upgrade;
        task.CurrentLevel = level + 1;
        task.Price = std::size_t(level) < grows.size() ? grows[std::size_t(level)]->count : 0;
        task.GoOver = {this, [this, kind] { UpgradeAnimal(kind); }};
        task.CanGoOver = [this, kind] {
            auto* grown = FindAnimal(kind);
            return grown && grown->Wish().IsRealWish() && IsSeen(kind);
        };
    }
    task.Text = "animal_" +
        KeyOf(kind, task.State == ItemState::Complete ? "" : "_billboard_stage_" + std::to_string(task.CurrentLevel));

    board.MaxCountStarsOnZone += entry.Cost;
    if (animal)
        board.CurrentCountStarsOnZone += entry.Cost;
    for (int i = 0; i < int(grows.size()); ++i) {
        board.MaxCountStarsOnZone += grows[std::size_t(i)]->count;
        if (i < level)
            board.CurrentCountStarsOnZone += grows[std::size_t(i)]->count;
    }
    board.Elements.push_back(std::move(task));
}

void BillboardController::AddBuilding(StateArea& board, Info::BuildingController& building) {
    const auto kind = building.State().Type;
    const int level = building.State().Level;
    DataElement task{
        .CurrentLevel = level, .MaxLevel = building.MaxLevel(), .Icon = icons->GetBuildingIcon(kind), .Price = 1};
    auto* prices = upgradeSettings->GetBuildingData(kind);
    const int steps = prices ? int(prices->Levels.size()) : 0;
    if (!building.IsMaxLevel()) {
        task.State = ItemState::Upgrade;
        task.Price = level < steps ? prices->Levels[std::size_t(level)].Cost : 0;
        task.GoOver = {this, [this, kind, level] { UpgradeBuilding(kind, level + 1); }};
        task.CanGoOver = [this, kind, level] {
            auto* offer = upgrades->GetBuilding(kind, level + 1);
            return offer && NothingButMoney(offer->LockStatus());
        };
    }
    // What is done keeps the words of its last step: its name stands over the board.
    const int step = task.State == ItemState::Complete ? level - 1 : level;
    task.Text = KeyOf(kind, steps ? "_name_1_billboard_stage_" + std::to_string(step) : "_name_1");
    for (int i = 0; i < steps; ++i) {
        board.MaxCountStarsOnZone += prices->Levels[std::size_t(i)].Cost;
        if (i < level)
            board.CurrentCountStarsOnZone += prices->Levels[std::size_t(i)].Cost;
    }
    board.Elements.push_back(std::move(task));
}

// ---- tasks ----
bool BillboardController::IsSeen(Info::AnimalType type) const {
    auto* view = InScene<FarmViewAnimalsInfo>();
    return view && view->GetAnimalByType(type);
}

Shop::ShopItem* BillboardController::FindOffer(Info::AnimalType type) const {
    shop->UpdateAll();
    auto offers = shop->Animals();
    auto found = std::ranges::find(offers, type, [](auto* offer) { return offer->ShopData().Type; });
    return found == offers.end() ? nullptr : *found;
}

void BillboardController::BuyAnimal(Info::AnimalType type) {
    auto* offer = FindOffer(type);
    const auto status = offer ? offer->LockStatus() : ShopLockStatus::AlreadyBought;
    if (Has(status, ShopLockStatus::NotEnoughMoney))
        return ShowNotEnoughResource();
    if (Has(status, ShopLockStatus::NotEnoughPlace))
        uiManager->ShowTextPopup({.text = Strings::Of(core->world()).Get("not_enough_place"),
            .position = CameraUtils::GetGameSize(core->world()) * 0.5f});
    else if (status == ShopLockStatus::Unlocked)
        offer->TryBuy();
    ShowTrueStars();
}

// Its stars are paid once it has grown.
void BillboardController::UpgradeAnimal(Info::AnimalType type) {
    auto* animal = FindAnimal(type);
    if (!animal || !IsSeen(type))
        return ShowTrueStars();
    if (!animal->Wish().CanBuy())
        return ShowNotEnoughResource();
    animal->Wish().Upgrade();
}

void BillboardController::UpgradeBuilding(Info::BuildingType type, int level) {
    auto* offer = upgrades->GetBuilding(type, level);
    if (offer && Has(offer->LockStatus(), ShopLockStatus::NotEnoughMoney))
        return ShowNotEnoughResource();
    if (offer && offer->LockStatus() == ShopLockStatus::Unlocked)
        offer->Upgrade();
    ShowTrueStars();
}

// Its stars are paid once the way is free.
void BillboardController::RemoveBlocker(Info::BuildingType blocker) {
    if (!blockers->IsEnoughMoneyToRemoveBlocker(blocker))
        return ShowNotEnoughResource();
    if (!blockers->TryToRemoveBlocker(blocker))
        ShowTrueStars();
}

void BillboardController::ShowNotEnoughResource() {
    saga->ShowNotEnoughResourceWindow({this, [this] { ShowBillboardWindow(); }});
}

}
