#include "farm/view/ui/AnimalPanel.h"
#include "app/TestGame.h"
#include "economy/ResourceInventoryController.h"
#include "engine/input/Input.h"
#include "engine/render/Camera.h"
#include "engine/render/Graphics.h"
#include "farm/objects/animals/AnimalGraphics.h"
#include "farm/objects/animals/FarmAnimalView.h"
#include "farm/world/FarmHandlers.h"
#include "farm/world/terrain/CameraController.h"
#include "framework/persistence/TestSaves.h"
#include <gmock/gmock.h>

namespace Bramblewick::Farm::UI {
namespace {

using Info::AnimalType;

// What a scene offers, given by the test.
template <class K> struct Given : Lodestar::SharedReference {
    K& object;
    Lodestar::ReferenceOffer offer{this, [](void* found) { return found; }};
    Given(Lodestar::TestWorld& game, K& o) : object(o) {
        SetWorld(game.world);
        game.core.Mock(reinterpret_cast<Reference<K>&>(offer));
    }
    void CreateValue() override { value = &object; }
};

struct Lands : FarmViewMiscHandler {
    void HideShopNotification() override {}
    std::string GetEnableToWalkArea() override { return "Main"; }
};

// The real farm scene with one animal in a close-up, touched as by a finger.
class AnimalPanelTest : public testing::Test {
protected:
    static constexpr int width = 540, height = 960;
    Lodestar::TestFolder folder;
    TestGame game{{.dataFolder = folder.path, .width = width, .height = height}};
    Lands lands;
    Given<FarmViewMiscHandler> misc{game, lands};
    AnimalView* pig = nullptr;
    AnimalPanel* panel = nullptr;
    int left = 0;  // how often the camera was given back

    void SetUp() override {
        game.core.CreateCore();
        game.Get<ResourceInventoryController>().Set(Wishes::Resource::Star, 20);
        game.world.scenes.Load("Farm");
        game.Run(0.5);
        auto& farm = game.core.DiContainer().Resolve<FarmControllerAnimalHandler>("MyFarm");
        Info::AnimalInfo info;
        info.Type = AnimalType::Pig_Pink;
        info.SpawnLocation = "Farm";
        farm.AddAnimal(info);
        auto& controller = *farm.FarmAnimals().at(0);
        auto& scenes = game.world.scenes;
        pig = scenes.Instantiate(*scenes.FindTemplate("farm/AnimalView"))->GetComponent<AnimalView>();
        pig->object().SetLocalPosition({14, 0, 21});
        pig->Init(controller.Info(), nullptr);
        pig->Activate(controller);
        auto* hud = scenes.Find("Hud");
        hud->FindChild("Panel")->SetActive(false);
        panel = scenes.FindComponent<AnimalPanel>();
        if (!panel)
            panel = scenes.Instantiate(*scenes.FindTemplate("farm/AnimalPanel"), hud)->GetComponent<AnimalPanel>();
        panel->UnlockBtnClicked.Add(panel, [this](AnimalView&, Callback<>) {
            ++left;
            panel->SetLocked(false, 0.1f);
        });
    }
    void Open(Wishes::WishInteractor* care, AnimalPanelState state) {
        game.world.scenes.FindComponent<Camera::CameraController>()->LockCamera(*pig, {});
        pig->Lock();
        pig->StartZoomIn(care);
        pig->LookToCamera(false, false, !care);
        panel->SetLocked(true, 0.1f);
        panel->Show(*pig, care, false, {}, state);
        game.Run(1.5);
    }
    Wishes::WishInteractor* Care() { return dynamic_cast<Wishes::WishInteractor*>(&pig->Controller()->Wish()); }
    void Picture(const std::string& name) {
        if (auto* folder = std::getenv("PICTURES"))
            game.Picture().Screenshot().Save(std::string(folder) + "/" + name + ".png");
    }
    Engine::Input& Fingers() { return *game.world.FindService<Engine::Input>(); }
    void Tap(Vec2 place) {
        Fingers().Pointer(0, Engine::PointerPhase::Down, place * Vec2(width, height));
        game.Run(0.05);
        Fingers().Pointer(0, Engine::PointerPhase::Up, place * Vec2(width, height));
        game.Run(0.05);
    }
};

TEST_F(AnimalPanelTest, Looks) {
    Open(nullptr, AnimalPanelState::SimpleZoom);
    Picture("simple");
    panel->Hide();
    Open(Care(), AnimalPanelState::Interaction);
    Picture("care");
    Tap({0.5f, 0.115f});
    game.Run(0.3);
    Tap({0.5f, 0.115f});
    game.Run(0.3);
    Picture("thrown");
}

}
}
