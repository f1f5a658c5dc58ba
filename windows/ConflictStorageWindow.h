#pragma once
#include "framework/link/User.h"
#include "ui/WindowBehaviour.h"

namespace Bramblewick {

// Two saves of one player; of each its level and time are shown.
struct ConflictData {
    Lodestar::Profile server, local;
};

// Which save is to stay? Submit keeps this device's, cancel takes the server's. There is no third way out.
class ConflictStorageWindow : public WindowBehaviour {
public:
    using Data = ConflictData;
    void Initialize(const std::any& data) override;
    std::any ExampleData() const override;
    COMPONENT(ConflictStorageWindow, WindowBehaviour)
    REFLECT(serverLevelText, serverDataText, localLevelText, localDataText)
protected:
    void OnAwake() override;

private:
    Engine::Link<Engine::Text> serverLevelText{this}, serverDataText{this}, localLevelText{this}, localDataText{this};
};

}
