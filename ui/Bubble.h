#pragma once
#include "framework/core/BaseBehaviour.h"
#include "framework/core/Offered.h"
#include "ui/elements/StaysInSight.h"
#include "ui/ScreenSpaceDialog.h"

namespace Bramblewick {

class UiManager;

// Over an animal or another thing in the world; one for the whole scene: Reference<ScreenSpaceAnimalDialog>.
class ScreenSpaceAnimalDialog : public ScreenSpaceAbstractDialog {
public:
    COMPONENT(ScreenSpaceAnimalDialog, ScreenSpaceAbstractDialog)
protected:
    void OnAwake() override;
    void Show() override;
    std::optional<Engine::Vec2> ScreenPos() const override;
    Engine::SceneObject& CanvasTransform() const override;
    std::optional<Engine::Vec2> Aside(Engine::Vec2 anchor) override;

private:
    Offered<UiManager> uiManager{this};
    StepAside aside;
};

// In a window's or panel's template: hints at buttons. Without an anchor it stays where the template has it.
class ScreenSpaceInterfaceDialog : public ScreenSpaceAbstractDialog {
public:
    COMPONENT(ScreenSpaceInterfaceDialog, ScreenSpaceAbstractDialog)
protected:
    std::optional<Engine::Vec2> ScreenPos() const override;
    Engine::SceneObject& CanvasTransform() const override;
};

// The same with any number of rewards in a row.
class ScreenSpaceInterfaceRewardsDialog : public ScreenSpaceInterfaceDialog {
public:
    COMPONENT(ScreenSpaceInterfaceRewardsDialog, ScreenSpaceInterfaceDialog)
    REFLECT(RewardsHub)
protected:
    void SetCustomRewards() override;

private:
    Engine::Link<Engine::SceneObject> RewardsHub{this};
};

}
