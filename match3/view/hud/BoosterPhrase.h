#pragma once
#include "engine/anim/Animator.h"
#include "engine/ui/Widgets.h"
#include "framework/core/Offered.h"
#include "kinds/BoosterType.h"
#include "ui/PanelBehaviour.h"

namespace Bramblewick::Match3 {
class BoosterGraphicSettings;
class BoosterInventory;
class IMatch3Controller;
class LevelBoosterController;
}

namespace Bramblewick::Match3::View {

// Says who helps in this level: a basket with the boosters that were taken along, from which they then fly onto the
// board, or an animal. Its animator hides it again.
class BoosterPhrase : public PanelBehaviour, public Engine::StateReporter::IStateEnterHandler {
public:
    bool ShowStoreroomCount();  // those of the storeroom; false when there are none, and nothing is shown
    bool ShowBoosterCount();    // those that the player has chosen
    void ShowAnimalBoosterPhrase();
    Engine::Vec3 BasketPlace() const { return basket->WorldPosition(); }
    void OnStateEntered(int nameHash) override;
    COMPONENT(BoosterPhrase, PanelBehaviour, Engine::StateReporter::IStateEnterHandler)
    REFLECT(root, canvasGroup, anim, images, basket, animal, text)
protected:
    void OnAwake() override;

private:
    bool TryToShowBoosters(const std::vector<BoosterType>& boosters);
    void ShowPhase(int phase, const std::string& key);
    Engine::Link<Engine::SceneObject> root{this}, basket{this};
    Engine::Link<Engine::CanvasGroup> canvasGroup{this};
    Engine::Link<Engine::Animator> anim{this};
    std::vector<Engine::Link<Engine::Image>> images;  // what lies in the basket
    Engine::Link<Engine::Image> animal{this};
    Engine::Link<Engine::Text> text{this};
    Engine::Dependency<BoosterInventory> inventory{this};
    Engine::Dependency<BoosterGraphicSettings> graphics{this};
    Engine::Dependency<LevelBoosterController> boosters{this};
    Offered<IMatch3Controller> match3{this};
};

}
