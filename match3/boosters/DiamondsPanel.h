#pragma once
#include "engine/ui/Widgets.h"
#include "framework/core/BaseBehaviour.h"
#include "framework/core/Callback.h"

namespace Bramblewick {
struct Wallet;
class FlyingInterfaceItemObject;
class IObjectRewardProvider;
struct IOverlapWindow;
}

namespace Bramblewick::Match3 {

// The player's diamonds in a window where he spends them. At home the scene's own counter stands there already
// ("KeepsBright" on the window): then this one is hidden, and only lets diamonds fly from that place.
class DiamondsPanel : public BaseBehaviour {
public:
    // So many fly to what they pay for; the screen takes no touch until the last has arrived. They have been spent
    // already: the balance follows at once.
    void Pay(int count, Engine::SceneObject& target, Callback<> onPaid);
    void OnEnable() override;
    COMPONENT(DiamondsPanel, BaseBehaviour)
    REFLECT(plate, number, coin)
private:
    void Refresh();
    Engine::Link<Engine::SceneObject> plate{this};
    Engine::Link<Engine::Text> number{this};
    Engine::Link<FlyingInterfaceItemObject> coin{this};
    Engine::Dependency<Wallet> wallet{this};
    Engine::Dependency<IObjectRewardProvider> objectRewardProvider{this};
    Engine::Parent<IOverlapWindow> overlap{this};
};

}
