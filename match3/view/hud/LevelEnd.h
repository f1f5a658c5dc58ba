#pragma once
#include "economy/SagaModificator.h"
#include "engine/ui/Widgets.h"
#include "framework/core/BaseBehaviour.h"
#include "framework/core/PlayerState.h"
#include "framework/core/Reference.h"
#include "match3/mechanics/Match3GameController.h"
#include "match3/view/LevelChoice.h"

namespace Bramblewick::Match3::View {

class MatchLevel;

// What stands between two levels: a won one leads to the next, a lost one may be tried again.
class LevelEnd : public BaseBehaviour {
public:
    COMPONENT(LevelEnd, BaseBehaviour)
    REFLECT(root, wonPart, lostPart, title, goOn, goOnLabel)
protected:
    void OnAwake() override;
    void OnStart() override;

private:
    void Show(Match3GameController::Outcome how);
    void GoOn();
    Reference<MatchLevel> level{this};
    Engine::Link<Engine::SceneObject> root{this}, wonPart{this}, lostPart{this};
    Engine::Link<Engine::Text> title{this}, goOnLabel{this};
    Engine::Link<Engine::Button> goOn{this};
    Dependency<SagaModificator> saga{this};
    Dependency<LevelChoice> choice{this};
    Dependency<PlayerState> player{this};
    Dependency<SceneTransfer> transfer{this};
};

}
