#include "farm/objects/animals/AnimalPhrases.h"
#include "engine/anim/Tween.h"
#include "farm/world/Vocabulary.h"
#include "framework/core/Names.h"

namespace Bramblewick::Farm::Settings {

static std::string Missing(PhraseType phrase, const std::string& who) {
    return "Phrase list " + ToText(phrase) + " for " + who + " is empty.";
}

const AnimalPhrases::Items* AnimalPhrases::GetPhrasesList(PhraseType phrase) const {
    const Items* all[] = {&RunningPhrases, &ClickOutTerrainPhrases, &FirstLevelUpgradePhrases,
        &SecondLevelUpgradePhrases, &PlayerReturnedSameDayPhrases, &PlayerReturnedNextDayPhrases,
        &PlayerReturnedThreeDaysPhrases, &AwakeningByPlayer, &Tap};
    const auto index = std::size_t(int(phrase) - int(PhraseType::Running));
    return index < std::size(all) ? all[index] : nullptr;
}

std::vector<std::string> AnimalPhrases::FindPhrases(const Items& items, Info::AnimalArchetype kind) {
    std::vector<std::string> keys;
    for (auto& item : items)
        if (Info::Has(item.type, kind))
            keys.insert(keys.end(), item.stringKeys.begin(), item.stringKeys.end());
    return keys;
}

std::vector<std::string> AnimalPhrases::GetPhraseList(PhraseType phrase, Info::AnimalArchetype kind) const {
    auto* items = GetPhrasesList(phrase);
    auto keys = items ? FindPhrases(*items, kind) : std::vector<std::string>();
    return keys.empty() ? std::vector{Missing(phrase, ToText(kind))} : keys;
}

std::vector<std::string> AnimalPhrases::GetPhraseList(PhraseType phrase, Info::AnimalType animal) const {
    auto* items = GetPhrasesList(phrase);
    auto keys = items ? FindPhrases(*items, Info::GetArchetype(animal)) : std::vector<std::string>();
    return keys.empty() ? std::vector{Missing(phrase, ToText(animal))} : keys;
}

std::string AnimalPhrases::GetRandomPhrase(PhraseType phrase, Info::AnimalArchetype kind) const {
    return ChanceForShow(*this).Pick(GetPhraseList(phrase, kind));
}

std::string AnimalPhrases::GetRandomPhrase(PhraseType phrase, Info::AnimalType animal) const {
    return GetRandomPhrase(phrase, Info::GetArchetype(animal));
}

}
