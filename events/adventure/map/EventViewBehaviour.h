#pragma once
#include "events/adventure/AdventureView.h"
#include "framework/core/BaseBehaviour.h"
#include "framework/core/Reference.h"
#include "ui/FarmViewEventQueue.h"

namespace Bramblewick::Events {

// The adventure's map as a whole: whatever is to be seen there goes through the scene's queue, one thing after the
// other.
class EventViewBehaviour : public BaseBehaviour, public AdventureView {
public:
    void ActivateView() override;
    void ShowProgress(const AdventureChange& change) override;
    void ShowStageReward(const std::vector<RewardItem>& rewards) override;
    void ShowBoughtAnimal(const Farm::Info::AnimalInfo& animal) override;
    COMPONENT(EventViewBehaviour, BaseBehaviour, AdventureView)

private:
    Reference<Farm::FarmViewEventQueue> queue{this};
};

}
