#pragma once
#include "engine/ui/Widgets.h"
#include "ui/loading/LoaderCard.h"
#include <set>

namespace Bramblewick {

// Lets cards fly in, one after the other, while the player waits. When the screen is full and nobody plays with them
// for a while, they leave and others come.
class LoaderCardController : public Engine::Component {
public:
    bool SpawnEnabled = false;
    void FlyOutCards(bool disableSpawn);  // away from the screen's middle
    const std::vector<LoaderCard*>& CurrentCards() const { return currentCards; }
    COMPONENT(LoaderCardController, Engine::Component)
    REFLECT(cardTemplate, sprites, maxCards, cardTimeout, cardFlyOutTimeout)
protected:
    void OnStart() override;
    void OnFixedUpdate() override;

private:
    Engine::Routine SpawnCards();
    void Spawn();
    int ChooseSprite() const;
    void Remove(LoaderCard& card);

    std::string cardTemplate;
    std::vector<Engine::SpriteRef> sprites;
    int maxCards = 10;
    int cardTimeout = 2;         // seconds from card to card
    int cardFlyOutTimeout = 15;  // seconds without a finger on a full screen
    std::vector<LoaderCard*> currentCards;
    std::set<int> usedSpriteIndices;
    float timeSinceLastInteraction = 0;
    bool isFirstCard = true;
};

}
