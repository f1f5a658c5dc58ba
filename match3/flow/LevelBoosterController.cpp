#include "match3/flow/LevelBoosterController.h"
#include "engine/console/Console.h"
#include "framework/core/Log.h"
#include "match3/flow/AnimalBoosters.h"
#include "match3/flow/BoosterInventory.h"
#include "match3/flow/BoosterSettings.h"
#include "match3/flow/IMatch3Controller.h"
#include "match3/mechanics/BoosterPrompter.h"
#include "match3/mechanics/Boosters.h"
#include "match3/mechanics/Match3GameController.h"
#include "match3/mechanics/Match3Loader.h"
#include "match3/mechanics/Module.h"
#include "match3/mechanics/MoveModifications.h"
#include "triggers/TriggerSystem.h"

namespace Bramblewick::Match3 {

using namespace FieldModifications;

void LevelBoosterController::Begin(Match3GameController& level) {
    game = &level;
    ability.reset();
}

void LevelBoosterController::OnInjected() {
    auto& console = Engine::Console::Of(*this);
    console.Add(this, "AnimalAbility", "An animal helps in the running level: AnimalPig", [this](BoosterType type) {
        if (game)
            ApplyAnimalAbility(type, false);
    });
    console.Add(this, "ApplyBooster", "Puts one to work: DeleteChip x,y or SwapChips x,y,x,y",
        [this](BoosterType type, const std::vector<int>& at) {
            if (game && at.size() == 2)
                ApplyBooster(type, {at[0], at[1]});
            else if (game && at.size() == 4)
                ApplyBooster(type, {at[0], at[1]}, {at[2], at[3]});
        });
    console.Add(this, "PlaceBoosters", "Puts bombs on the board: PassiveLineBombs,PassiveAOEBombs",
        [this](const std::vector<BoosterType>& types) {
            if (game)
                Place(types);
        });
}

// ---- by hand ----
bool LevelBoosterController::ApplyBooster(BoosterType type, Point position) {
    if (type != BoosterType::DeleteChip || !BoosterRules::CanDeleteChip(game->level.field, position))
        return false;
    Used(type);
    game->level.Modify(ApplyBoosterDeleteChip{position});
    return true;
}

bool LevelBoosterController::ApplyBooster(BoosterType type, Point from, Point to) {
    if (type != BoosterType::SwapChips || !BoosterRules::CanSwapChips(game->level.field, from, to))
        return false;
    Used(type);
    game->level.view.SpawnFXBetween(from, to, "swapChips", {});
    game->level.Modify(SwapBase{from, to});
    return true;
}

void LevelBoosterController::Used(BoosterType type) {
    if (inventory->RemoveBooster(type))
        Count(type);
    game->SetIdleField(false);
    game->level.dogs.OnActiveBoosterUsed();
    game->level.ui.ApplyBooster();
}

void LevelBoosterController::Count(BoosterType type) {
    if (auto level = match3 ? match3->StartedLevel() : nullptr)
        ++level->usedBoosters[Engine::ToText(type)];
}

// ---- at the start ----
int LevelBoosterController::ApplyAutoApplyBoosters() { return Place(inventory->StoreroomBoosters()); }

int LevelBoosterController::ApplyPassiveBoosters() {
    auto level = match3 ? match3->StartedLevel() : nullptr;
    if (!level)
        return 0;
    auto chosen = std::exchange(level->selectedBoosters, {});
    std::ranges::sort(chosen);
    chosen.erase(std::ranges::unique(chosen).begin(), chosen.end());  // each kind once, however often it was tapped
    std::erase_if(chosen, [&](BoosterType type) { return !inventory->HasBooster(type) && !inventory->IsFree(type); });
    for (auto type : chosen)
        if (inventory->TakeBooster(type))
            Count(type);
    return Place(chosen);
}

int LevelBoosterController::Place(std::vector<BoosterType> types) {
    auto& level = game->level;
    std::size_t wanted = 0;
    for (auto type : types)
        wanted += std::size_t(settings->GetBoosterCountApply(type));
    if (!wanted)
        return 0;
    auto points = BoosterRules::FindPoints(level.field, int(wanted), level.random);
    if (points.size() < wanted)
        Log::Warning("Could not spawn {0} passive boosters with {1} points", wanted, points.size());
    auto point = points.begin();
    for (auto type : types)
        for (int i = settings->GetBoosterCountApply(type); i > 0 && point != points.end(); --i, ++point)
            if (auto bomb = BoosterRules::BombOf(type, level.random.Range(0, 2) == 1))
                level.Modify(CreatePassiveBooster{*point, *bomb, type});
    return int(types.size());
}

// ---- the animal ----
float LevelBoosterController::ApplyAnimalAbilityOnStart() {
    auto level = match3 ? match3->StartedLevel() : nullptr;
    if (!level)
        return 0;
    auto type = std::exchange(level->SelectedAnimalBooster, BoosterType::None);
    bool tutorial = std::exchange(level->IsTutorialAnimalBooster, false);
    return type != BoosterType::None && UseAnimalBooster(type, tutorial) ? ApplyAnimalAbility(type, tutorial) : 0;
}

bool LevelBoosterController::UseAnimalBooster(BoosterType type, bool isFree) {
    if (isFree)
        inventory->MakeFree(type);
    if (inventory->TakeBooster(type))
        Count(type);
    else if (!isFree)
        return false;
    if (!inventory->HasBooster(type))
        animals->StartAnimalCooldown(type);
    return true;
}

float LevelBoosterController::ApplyAnimalAbility(BoosterType type, bool tutorial) {
    auto found = AnimalAbility::Make(*abilities, type, tutorial);
    if (!found)
        return 0;
    ability = std::make_unique<AnimalAbilityMechanic>(*game, std::move(found));
    ability->onUsed = [this](BoosterType used) {
        triggers->SetIntParameter(Triggers::TriggerIntParameters::used_animal_booster, int(used));
    };
    return ability->ApplyOnStart();
}

void LevelBoosterController::NotifySwap() {
    if (ability)
        ability->NotifySwap();
}

void LevelBoosterController::OnFieldIdle() {
    if (ability)
        ability->OnFieldIdle();
}

void LevelBoosterController::SearchPrompt() {
    auto& level = game->level;
    auto booster = SearchBoosterPrompt(
        level, design->settings.boosterPromptRules, [&](BoosterType type) { return inventory->HasBooster(type); });
    if (booster && level.field.HasActiveBooster(*booster))
        level.ui.HighlightBooster(*booster);
}

}
