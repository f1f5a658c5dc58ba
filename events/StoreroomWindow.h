#pragma once
#include "engine/anim/Animator.h"
#include "events/EventEnterPanel.h"
#include "events/EventWindow.h"
#include "events/StoreroomController.h"
#include "events/StoreroomSettings.h"
#include "framework/core/Offered.h"

namespace Bramblewick {
namespace Audio {
class AudioManager;
}
class TextInitializer;
namespace Match3 {
class BoosterGraphicSettings;
}
}

namespace Bramblewick::Events {

// One box, with the booster that lies in it.
class StoreroomWindowStageBehaviour : public BaseBehaviour {
public:
    void SetStage(const StoreroomSettings::Stage& stage);
    void SetState(bool isUnlocked, bool isAnimated, bool isNext);  // next: the one that the next win opens
    COMPONENT(StoreroomWindowStageBehaviour, BaseBehaviour)
    REFLECT(wins, word, booster)

private:
    Engine::Self<Engine::Animator> animator{this};
    Engine::Link<Engine::Text> wins{this};
    Engine::Link<TextInitializer> word{this};
    Engine::Link<Engine::Image> booster{this};
    Engine::Dependency<Match3::BoosterGraphicSettings> graphics{this};
};

// Its button at home: the box on it is open as long as the next level begins with what lies in it.
class StoreroomPanelBehaviour : public EventEnterPanel {
public:
    COMPONENT(StoreroomPanelBehaviour, EventEnterPanel)
    REFLECT(box, news, open, locked)

protected:
    void OnShown() override;
    void OnUpdate() override;

private:
    Engine::Link<Engine::Image> box{this};
    Engine::Link<Engine::SceneObject> news{this};  // a box has opened, and nobody has looked yet
    Engine::SpriteRef open, locked;
    Engine::Dependency<StoreroomCheater> storeroom{this, "StoreroomEvent"};
};

// Shows which boxes are open, and opens those that the player has won since he last looked.
class StoreroomWindow : public EventWindow {
public:
    struct Data {
        std::vector<StoreroomSettings::Stage> Stages;
        std::uint32_t PreviousStreak = 0, Streak = 0;
    };
    void Initialize(const std::any& data) override;
    void Show() override;
    std::any ExampleData() const override;
    COMPONENT(StoreroomWindow, EventWindow)
    REFLECT(stages)

private:
    std::vector<Engine::Link<StoreroomWindowStageBehaviour>> stages;
    Data data;
    Engine::Dependency<Audio::AudioManager> audio{this};
};

}
