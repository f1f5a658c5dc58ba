#include "match3/view/hud/BoosterPhrase.h"
#include "match3/boosters/BoosterGraphicSettings.h"
#include "match3/boosters/BoosterInventory.h"
#include "match3/boosters/LevelBoosterController.h"
#include "match3/flow/IMatch3Controller.h"
#include "match3/mechanics/Match3Loader.h"
#include "text/Strings.h"

namespace Bramblewick::Match3::View {

void BoosterPhrase::OnAwake() {
    PanelBehaviour::OnAwake();
    root->SetActive(false);
}

bool BoosterPhrase::ShowStoreroomCount() { return TryToShowBoosters(inventory->StoreroomBoosters()); }
bool BoosterPhrase::ShowBoosterCount() {
    auto level = match3 ? match3->StartedLevel() : nullptr;
    return level && TryToShowBoosters(level->selectedBoosters);
}

bool BoosterPhrase::TryToShowBoosters(const std::vector<BoosterType>& list) {
    if (list.empty()) {
        anim->SetInt("Phase", 0);
        return false;
    }
    const int phase = int(std::min(list.size(), images.size()));
    for (int i = 0; i < int(images.size()); ++i) {
        images[std::size_t(i)]->object().parent()->SetActive(i < phase);
        if (i < phase)
            images[std::size_t(i)]->sprite = graphics->GetBoosterSprite(list[std::size_t(i)]);
    }
    basket->SetActive(true);
    animal->object().SetActive(false);
    ShowPhase(phase, "booster_phrase_" + std::to_string(phase));
    return true;
}

void BoosterPhrase::ShowAnimalBoosterPhrase() {
    for (auto& image : images)
        image->object().parent()->SetActive(false);
    basket->SetActive(false);
    animal->object().SetActive(true);
    animal->sprite = graphics->GetBoosterSprite(boosters->Animal());
    ShowPhase(1, "booster_phrase_animal");
}

void BoosterPhrase::ShowPhase(int phase, const std::string& key) {
    root->SetActive(true);
    canvasGroup->alpha = 1;
    text->SetText(Strings::Of(world()).Get(key));
    anim->SetInt("Phase", phase);
    anim->Play("Show", 0, 0.0f);  // anew, if the phrase before is still there
}

void BoosterPhrase::OnStateEntered(int nameHash) {
    if (nameHash != Engine::NameHash("Idle"))
        return;
    canvasGroup->alpha = 0;
    root->SetActive(false);
    anim->SetInt("Phase", 0);
}

}
