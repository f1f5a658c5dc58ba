#pragma once
#include "engine/anim/Animator.h"
#include "engine/anim/Tween.h"
#include "engine/ui/Widgets.h"
#include "farm/view/billboard/BillboardData.h"
#include "framework/core/BaseBehaviour.h"

namespace Bramblewick {
class IObjectRewardProvider;
class ScreenSpaceInterfaceDialog;
}

namespace Bramblewick::Farm::Billboard {

// How much of the land's work is done, and the gift that waits at its end.
class BillBoardWindowReward : public BaseBehaviour {
public:
    void Initialize(const BillboardData& info);
    void ShowPopup(const std::vector<RewardItem>& rewards);
    void HidePopup();
    void ExecuteBarAnimation(const BillboardData& info, float duration);
    void ExecuteAnimation(Callback<FlyingInterfaceItemObject*> onComplete);  // the gift sets out

    COMPONENT(BillBoardWindowReward, BaseBehaviour)
    REFLECT(progressText, progressBar, buttonGift, popup, flyingObject, animator)
private:
    void ShowProgress(float stars, int all);
    Engine::Link<Engine::Text> progressText{this};
    Engine::Link<Engine::Image> progressBar{this};
    Engine::Link<Engine::Button> buttonGift{this};
    Engine::Link<ScreenSpaceInterfaceDialog> popup{this};
    Engine::Link<FlyingInterfaceItemObject> flyingObject{this};  // the gift
    Engine::Link<Engine::Animator> animator{this};               // its own
    Dependency<IObjectRewardProvider> objectRewardProvider{this};
    Engine::Tween filling;
};

}
