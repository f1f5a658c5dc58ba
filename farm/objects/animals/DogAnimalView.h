#pragma once
#include "farm/objects/animals/DogDialogs.h"
#include "farm/objects/animals/FarmAnimalView.h"
#include "framework/core/Ranges.h"
#include "framework/core/SagaInfo.h"
#include "triggers/TriggerSystem.h"

namespace Bramblewick::Farm {
namespace Camera {
class CameraController;
}

namespace MapObjects::Animals {

// A dog also gives hints, and begins the story caught in brambles.
class DogAnimalView : public FarmAnimalView {
public:
    using FarmAnimalView::Say;
    void Say(const std::string& text, float scale, float offset_y);
    void HidePopup();
    void ShowIconBubble(UI::Dog::Icon icon, UI::Dog::Priority priority);
    void HideIconBubble();
    void CreateBranches();
    void StartInBranchesAnim();
    COMPONENT(DogAnimalView, FarmAnimalView)
    REFLECT(rootsTemplate, levelThreshold, checkDelay)
protected:
    void OnStart() override;

private:
    Engine::Routine WatchCamera();
    Dependency<SagaInfo> sagaInfo{this};
    Dependency<TriggerSystem> triggerSystem{this};
    Reference<Camera::CameraController> cameraController{this};
    std::string rootsTemplate;        // the brambles that it lies under
    std::int32_t levelThreshold = 5;  // from the next level on, lessons want to know whether it is seen
    FloatRange checkDelay{1, 3};
    Engine::Ptr<UI::Dog::DogDialogController> dialog;
    Engine::RoutineHandle watching;
};

}
}
