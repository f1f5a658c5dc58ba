#include "tutorial/farm/AnimalInteractions.h"
#include "farm/objects/animals/AnimalPhrases.h"
#include "farm/objects/animals/AnimalView.h"
#include "farm/world/FarmHandlers.h"
#include "farm/world/FarmViewHandlers.h"
#include "farm/world/terrain/CameraController.h"
#include "framework/core/SagaInfo.h"

namespace Bramblewick::Tutorial {

using Farm::AnimalView, Farm::Info::AnimalType;
using Triggers::TriggerIntParameters;

static constexpr float speakingTime = 3.5f;

void AnimalInteractions::InitImpl() { CheckIfActive(BlockId = "animal_interactions"); }

bool AnimalInteractions::Take(const std::string& trigger, bool again) {
    if (!triggerSystem->IsTriggerReady(trigger))
        return false;
    again ? triggerSystem->ResetTrigger(trigger) : triggerSystem->DisposeTrigger(trigger);
    triggerSystem->ChangeBlockStatus(BlockId, Triggers::BlockStatus::IN_PROGRESS);
    return true;
}

void AnimalInteractions::CheckTriggersImpl() {
    Take("trigger_buy_friend", false);
    if (Take("trigger_clear_blocker", false))
        RemindOfBlocker();
    if (Take("trigger_no_lives", false))
        ExplainNoLives();
    if (Take("trigger_click_out_terrain"))
        if (auto* animal = animals->SelectedAnimal())
            animal->TryToSayPhraseAfterDelay(animal->Info().Type, PhraseType::Click_Out_Terrain, {}, 0);
    Take("trigger_click_on_terrain");
    if (Take("trigger_zoom_out_after_full_upgrade")) {
        if (!CommentUpgrade(PhraseType::SecondLevelUpgrade))
            return;
    } else if (Take("trigger_zoom_out_after_upgrade") && !CommentUpgrade(PhraseType::FirstLevelUpgrade))
        return;
    if (Take("trigger_player_returned_same_day"))
        Greet(PhraseType::PlayerReturnedSameDay);
    if (Take("trigger_player_returned_next_day"))
        Greet(PhraseType::PlayerReturnedNextDay);
    if (Take("trigger_player_returned_three_days"))
        Greet(PhraseType::PlayerReturnedThreeDays);
}

void AnimalInteractions::RemindOfBlocker() {
    constexpr int levelsBetween = 3;
    triggerSystem->SetIntParameter(
        TriggerIntParameters::clear_blocker_reminder_level, saga->ProceedLevel() + levelsBetween);
    LetDogSay("dog_reminds_block_clearing", "trigger_clear_blocker");
}

void AnimalInteractions::ExplainNoLives() {
    const std::string text = "animal_no_lives", trigger = "trigger_no_lives";
    if (auto* animal = animals->SelectedAnimal(); IsInView(animal)) {
        animal->Say(text, speakingTime, false);
        triggerSystem->ResetTrigger(trigger);
    } else if (IsInView(Dog()))
        LetDogSay(text, trigger);
}

void AnimalInteractions::LetDogSay(const std::string& text, const std::string& trigger) {
    if (auto* dog = Dog())
        dog->Say(text, speakingTime, false);
    DoAfterDelay(2, [this, trigger] {
        triggerSystem->ResetTrigger(trigger);
        if (auto* dog = Dog())
            dog->HideBubble();
    });
}

// Another one says it.
bool AnimalInteractions::CommentUpgrade(PhraseType phrase) {
    auto* grown = farmAnimals->LastUpgradedAnimal();
    if (!grown)
        return false;
    auto* other =
        animals->FindAnimal([&](AnimalView& animal) { return animal.Controller() != grown && IsInView(&animal); });
    if (other)
        other->TryToSayPhraseAfterDelay(grown->Info().Type, phrase, {}, 0);
    return true;
}

void AnimalInteractions::Greet(PhraseType phrase) {
    auto* speaker = animals->FindAnimal([this](AnimalView& animal) { return IsInView(&animal); });
    if (!speaker)
        speaker = Dog();
    if (speaker)
        speaker->Say(phrases->GetRandomPhrase(phrase, speaker->Info().Type), speakingTime, false);
}

bool AnimalInteractions::IsInView(AnimalView* animal) const { return animal && camera->IsInCamera(animal->Position()); }

AnimalView* AnimalInteractions::Dog() const { return animals->GetAnimalByType(AnimalType::Dog_Big); }

}
