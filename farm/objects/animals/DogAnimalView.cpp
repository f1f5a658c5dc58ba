#include "farm/objects/animals/DogAnimalView.h"
#include "farm/objects/animals/AddLabel.h"
#include "farm/world/terrain/CameraController.h"

namespace Bramblewick::Farm::MapObjects::Animals {

using namespace UI::Dog;

void DogAnimalView::OnStart() {
    FarmAnimalView::OnStart();
    if (auto* bubbles = world().scenes.FindTemplate("farm/DogDialogs"))
        dialog = AddLabel(*bubbles, object())->GetComponent<DogDialogController>();
    if (levelThreshold < sagaInfo->ProceedLevel())
        watching = StartRoutine(WatchCamera());
}

Routine DogAnimalView::WatchCamera() {
    while (true) {
        triggerSystem->SetNotSavedBoolParameter(Triggers::TriggerBoolParameters::dog_in_camera,
            cameraController && cameraController->IsInCamera(Position()));
        co_await Seconds{std::max(checkDelay.Random(world().random), 0.1f)};
    }
}

void DogAnimalView::Say(const std::string& text, float scale, float offset_y) {
    if (dialog)
        dialog->ShowDialog(Type::Simple, std::make_shared<SimpleDialog>(text, scale, offset_y));
}
void DogAnimalView::HidePopup() {
    StopRoutine(watching);
    if (dialog)
        dialog->HideSimpleDialog();
}
void DogAnimalView::ShowIconBubble(Icon icon, Priority priority) {
    if (dialog)
        dialog->ShowDialog(Type::IconBubble, std::make_shared<IconBubbleDialog>(icon, priority));
}
void DogAnimalView::HideIconBubble() {
    if (dialog)
        dialog->HideDialog(Type::IconBubble);
}
void DogAnimalView::CreateBranches() {
    if (auto* brambles = rootsTemplate.empty() ? nullptr : world().scenes.FindTemplate(rootsTemplate))
        world().scenes.Instantiate(*brambles, &object());
}
void DogAnimalView::StartInBranchesAnim() {
    StateMachine().EventHandler(AnimalStateMachineEvent::StartInBranches, std::any());
}

}
