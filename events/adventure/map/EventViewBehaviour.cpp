#include "events/adventure/map/EventViewBehaviour.h"

namespace Bramblewick::Events {

void EventViewBehaviour::ActivateView() { queue->Init({}, nullptr); }
void EventViewBehaviour::ShowProgress(const AdventureChange&) {}
void EventViewBehaviour::ShowStageReward(const std::vector<RewardItem>&) {}
void EventViewBehaviour::ShowBoughtAnimal(const Farm::Info::AnimalInfo&) {}

}
