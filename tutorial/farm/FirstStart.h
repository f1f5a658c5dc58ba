#pragma once
#include "farm/world/terrain/CameraController.h"
#include "tutorial/farm/FarmBlock.h"

namespace Bramblewick {
struct SagaModificator;
namespace Audio {
class AudioManager;
}
namespace SceneLoading {
class SceneLoader;
}
namespace Farm {
class FarmControllerAnimalHandler;
class FarmControllerAreaHandler;
class FarmViewAnimalsInfo;
class FarmViewBuildingsHandler;
class FarmViewIndicatorsHandler;
class FarmViewMiscHandler;
namespace Billboard {
class BillboardControllerHandler;
}
namespace MapObjects::Animals {
class AnimalView;
class DogAnimalView;
}
namespace Terrain {
class TerrainInputHandler;
}
namespace UI {
class FarmPanel;
}
}
}

// The lessons of the first session, in their order.
namespace Bramblewick::Tutorial {

// The camera flies to the two dogs, who ask for help; then comes the first level. Until that one is won, it is so at
// each start.
class GameStartBlock : public FarmBlock {
    void InitImpl() override;
    void CleanUp() override;

    void FlyToDogs(const Callback<>& dispose);
    StepActivation DogSays(std::string words);
    void SetHudHidden(bool hidden);
    std::vector<Farm::MapObjects::Animals::DogAnimalView*> Dogs();
    void CatchDogs();
    void SetTheStage();
    Farm::Camera::CameraController::PathPoint* WayEnd() const;
    bool isHudHidden = false;
    Engine::Ptr<Engine::SceneObject> stage;
    Reference<Farm::FarmViewAnimalsInfo> farmAnimals{this};
    Reference<Farm::FarmViewMiscHandler> farmViewMisc{this};
    Reference<Farm::FarmViewBuildingsHandler> farmViewBuildings{this};
    Reference<Farm::UI::FarmPanel> farmPanel{this};
    Reference<Farm::Camera::CameraController> cameraController{this};
    Dependency<Farm::FarmControllerAreaHandler> areas{this, "MyFarm"};
    Dependency<SagaModificator> saga{this};
    Dependency<Audio::AudioManager> audioManager{this};
    Dependency<SceneLoading::SceneLoader> sceneLoader{this};
};

class FirstAnimalBuyBlock : public FarmBlock {
    void InitImpl() override;
};

class FeedAnimalBlock : public FarmBlock {
    void InitImpl() override;
    Dependency<Farm::FarmControllerAnimalHandler> farmControllerAnimal{this, "MyFarm"};
};

// For who left the first feeding before its end: a tap on the animal leads back to it.
class PointToFeedBlock : public FarmBlock {
    void InitImpl() override;
    void CheckTriggersImpl() override;
    void TutorialToFeed(const std::string& text, const Callback<>& dispose);
    void PointToPig(const std::string& text, const Callback<>& dispose);
    Farm::MapObjects::Animals::AnimalView* Pig() const;
    Reference<Farm::FarmViewAnimalsInfo> farmViewAnimals{this};
    Reference<Farm::Camera::CameraController> cameraController{this};
    Reference<Farm::FarmViewIndicatorsHandler> farmViewIndicators{this};
};

// The way back into the saga, once a player's stars have brought him all that they can, and he leaves his farm alone.
class ClickMatch3ButtonBlock : public FarmBlock {
protected:
    void LeadToLevel(const std::string& block, bool intoIt);

private:
    double busyUntil = 0;  // 0: from now on for a while
    Dependency<Farm::Billboard::BillboardControllerHandler> board{this};
    Reference<Farm::Terrain::TerrainInputHandler> ground{this};
};
class ClickMatch3ButtonAfterBuyBlock : public ClickMatch3ButtonBlock {
    void InitImpl() override { LeadToLevel("tutorial_click_match3button_after_buy", true); }
};
class ClickMatch3ButtonAfterFeedBlock : public ClickMatch3ButtonBlock {
    void InitImpl() override { LeadToLevel("tutorial_click_match3button_after_feed", false); }
};
class ClickMatch3ButtonAfterUnlockBlock : public ClickMatch3ButtonBlock {
    void InitImpl() override { LeadToLevel("tutorial_click_match3button_after_unlock", true); }
};

// To its place on their land while that is closed. It stays there.
void PlaceDog(const Farm::FarmViewAnimalsInfo& animals, bool big);

}
