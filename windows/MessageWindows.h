#pragma once
#include "engine/ui/Widgets.h"
#include "framework/core/PlayerState.h"
#include "ui/WindowBehaviour.h"

namespace Bramblewick {

class TextInitializer;

// The publisher's newer game: submit updates, cancel goes on with this one. The player has to choose.
class NewVersionAvailableWindow : public WindowBehaviour {
public:
    COMPONENT(NewVersionAvailableWindow, WindowBehaviour)
protected:
    void OnAwake() override;
};

// Too few stars, or in the adventure too few buttons: submit goes to play for them.
class NotEnoughResourceWindow : public WindowBehaviour {
public:
    void Initialize(const std::any& data) override;
    COMPONENT(NotEnoughResourceWindow, WindowBehaviour)
    REFLECT(resourceImage, resourceFarm, resourceEvent, textEvent)
private:
    Engine::Dependency<PlayerState> playerState{this};
    Engine::Link<Engine::Image> resourceImage{this};
    Engine::SpriteRef resourceFarm, resourceEvent;
    Engine::Link<TextInitializer> textEvent{this};
};

}
