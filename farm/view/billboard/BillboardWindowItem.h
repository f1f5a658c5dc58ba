#pragma once
#include "engine/anim/Animator.h"
#include "engine/ui/Widgets.h"
#include "farm/view/billboard/BillboardData.h"
#include "framework/core/BaseBehaviour.h"

namespace Bramblewick {
class TextInitializer;
}

namespace Bramblewick::Farm::Billboard {

// One task on the board. It begins as the player has last seen it.
class BillboardWindowItem : public BaseBehaviour, public Engine::StateReporter::IStateFinishedHandler {
public:
    // The task, its button, and what carries it out.
    using Action = std::function<void(const DataElement&, Engine::SceneObject&, Callback<>)>;
    void Initialize(const DataElement& current, const DataElement& last, Action onAction);
    bool IsChangeProgress() const;  // it differs from the last look

    Engine::Routine ExecuteItemAnimation();      // turns from what it was into what it is
    Engine::Routine ExecuteHideItemAnimation();  // its first half
    Engine::Routine ExecuteShowItemAnimation();
    void ExecuteCheckIconAnimation();  // the tick, if it is done now
    void Show() { object().SetActive(true); }
    void Hide() { object().SetActive(false); }
    void OnStateFinished(int nameHash) override;

    COMPONENT(BillboardWindowItem, BaseBehaviour, Engine::StateReporter::IStateFinishedHandler)
    REFLECT(icon, iconCheck, button, textButton, textTitle, done)
private:
    void SetDynamicData(const DataElement& info);
    Engine::Link<Engine::Image> icon{this};
    Engine::Link<Engine::Animator> iconCheck{this};  // the tick
    Engine::Link<Engine::Button> button{this};
    Engine::Link<Engine::Text> textButton{this};  // price
    Engine::Link<TextInitializer> textTitle{this};
    Engine::Link<Engine::SceneObject> done{this};  // the look of a row that is complete
    Engine::Self<Engine::Animator> animator{this};
    DataElement currentInfo, lastInfo;
    bool animationExecute = false;
};

}
