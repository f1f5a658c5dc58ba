#include "ui/loading/LoaderCardController.h"
#include "engine/render/Screen.h"
#include "engine/scene/SceneManager.h"

namespace Bramblewick {

using namespace Engine;

void LoaderCardController::OnStart() { StartRoutine(SpawnCards()); }

Routine LoaderCardController::SpawnCards() {
    while (true) {
        if (SpawnEnabled && int(currentCards.size()) < maxCards)
            Spawn();
        co_await Seconds{std::max(0.1f, float(cardTimeout))};
    }
}

void LoaderCardController::Spawn() {
    auto* source = world().scenes.FindTemplate(cardTemplate);
    if (!source || sprites.empty())
        return;
    auto& card = *world().scenes.Instantiate(*source, &object())->GetComponent<LoaderCard>();
    auto& chance = ChanceForShow(*this);
    Vec2 size = Screen::Of(world()).Size();
    float angle = glm::radians(float(chance.Range(0, 360)));
    Vec2 start = Vec2(std::cos(angle), std::sin(angle)) * std::max(size.x, size.y);
    Vec2 end = size * 0.5f;
    if (!std::exchange(isFirstCard, false))
        end = size * (Vec2(0.2f) + 0.6f * Vec2(chance.Range(0.0f, 1.0f), chance.Range(0.0f, 1.0f)));
    int index = ChooseSprite();
    card.FlyIn(index, sprites[index], start, end);
    card.OnHide.Add(this, [this](LoaderCard& hidden) { Remove(hidden); });
    card.OnInteractionStarted.Add(this, [this] { timeSinceLastInteraction = 0; });
    currentCards.push_back(&card);
    usedSpriteIndices.insert(index);
}

// A picture that isn't on the screen, unless chance fails to find one.
int LoaderCardController::ChooseSprite() const {
    auto& chance = ChanceForShow(*this);
    int index = 0;
    for (std::size_t attempt = 0; attempt <= sprites.size(); ++attempt) {
        index = chance.Range(0, int(sprites.size()));
        if (!usedSpriteIndices.contains(index))
            break;
    }
    return index;
}

void LoaderCardController::Remove(LoaderCard& card) {
    std::erase(currentCards, &card);
    usedSpriteIndices.erase(card.SpriteIndex);
    card.object().Destroy();
}

void LoaderCardController::OnFixedUpdate() {
    if (int(currentCards.size()) != maxCards) {
        timeSinceLastInteraction = 0;
        return;
    }
    timeSinceLastInteraction += Scheduler::fixedStep;
    if (timeSinceLastInteraction > float(cardFlyOutTimeout)) {
        timeSinceLastInteraction = 0;
        FlyOutCards(false);
    }
}

void LoaderCardController::FlyOutCards(bool disableSpawn) {
    if (disableSpawn)
        SpawnEnabled = false;
    Vec2 size = Screen::Of(world()).Size();
    for (auto* card : currentCards) {
        Vec2 way = card->ScreenPosition() - size * 0.5f;
        if (glm::length(way) < 1) {  // the first one lies just there
            float angle = glm::radians(float(ChanceForShow(*this).Range(0, 360)));
            way = {std::cos(angle), std::sin(angle)};
        }
        card->FlyOut(glm::normalize(way) * 2.0f * std::max(size.x, size.y));
    }
}

}
