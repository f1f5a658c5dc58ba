#pragma once
#include "framework/core/BaseBehaviour.h"
#include "framework/core/Offered.h"
#include "framework/core/Reference.h"
#include "framework/core/SagaInfo.h"
#include "match3/view/hud/BoosterButton.h"
#include "match3/view/Match3Input.h"
#include "ui/Bubble.h"

namespace Bramblewick::Triggers {
class TriggerSystem;
}
namespace Bramblewick::Match3 {
class BoosterInventory;
class BoosterSettings;
class BoosterShop;
class LevelBoosterController;
}

namespace Bramblewick::Match3::View {

class HintPanel;
class Match3DogsBehaviour;
class MatchLevel;

// The boosters that the level offers, below the board. One is taken up by a tap and used on the board by the next; a
// tap on one that isn't owned leads to its pack.
class Boosters : public BaseBehaviour, public Match3BoosterInput {
public:
    void SetBoosters();  // of the level that begins
    void UpdateSlots();
    void CancelSelected();
    void HighlightBooster(BoosterType type);  // unless it is being animated
    void AnimateHighlightBooster(
        Engine::SceneObject* selected, BoosterType type);  // it jumps, a second later; for prompts to come
    void HideBoosterHints();

    bool IsSelectedBooster() const override { return selectedSlot >= 0; }
    bool TryApplyBooster(Point position) override;
    bool TryApplyBooster(Point from, Point to) override;
    void MissApplyBooster() override;
    COMPONENT(Boosters, BaseBehaviour)
    REFLECT(buttons, popup, PopupStringKey, PopupLifeTime)
protected:
    void OnAwake() override;
    void OnDestroy() override;

private:
    void BoosterClick(int slot);
    void BoosterLockedClick(int slot);
    void Select(int slot);
    Engine::Routine Jump(Engine::Ptr<Engine::SceneObject> selected, BoosterType type);
    BoosterType Selected() const;
    int SlotOf(BoosterType type) const;  // -1: not offered

    std::vector<Engine::Link<BoosterButton>> buttons;
    Engine::Link<ScreenSpaceInterfaceDialog> popup{this};
    std::string PopupStringKey;  // what a lock says, with its level
    float PopupLifeTime = 3;     // seconds
    std::vector<BoosterType> offered;
    int selectedSlot = -1;
    std::vector<BoosterType> animatedBoosters;

    Engine::Dependency<BoosterInventory> inventory{this};
    Engine::Dependency<BoosterSettings> settings{this};
    Engine::Dependency<BoosterShop> shop{this};
    Engine::Dependency<LevelBoosterController> work{this};
    Offered<SagaInfo> saga{this};
    Offered<Triggers::TriggerSystem> triggers{this};
    Reference<HintPanel> hint{this};
    Reference<MatchLevel> level{this};
    Reference<Match3InputBehaviour> input{this};
    Reference<Match3DogsBehaviour> dogs{this};
};

}
