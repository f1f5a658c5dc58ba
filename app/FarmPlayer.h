#pragma once
#include "economy/ResourceInventoryController.h"
#include "economy/Wallet.h"
#include "farm/objects/animals/AnimalView.h"
#include "farm/view/FarmView.h"
#include "farm/view/ui/AnimalPanel.h"
#include "farm/world/FarmHandlers.h"
#include "farm/world/terrain/CameraController.h"
#include "framework/persistence/TestSaves.h"
#include "match3/flow/TestRoad.h"
#include "text/Strings.h"
#include "tutorial/NarrativePanel.h"
#include "ui/EventInterceptionOverlay.h"
#include <gmock/gmock.h>

namespace Bramblewick::Farm {

// For tests: what a player does at home with one finger. Each Restart is a program that was killed.
struct FarmPlayer : testing::Test {
    static constexpr const char *firstTask = "Hub/Panel/Content/Tasks/Task1/Pay", *nextLand = "Hub/Panel/Unlock/Pay";
    static constexpr Engine::Vec2 middle{540, 960};

    Lodestar::TestFolder folder;
    std::optional<TestRoad> road;
    FarmView* farm = nullptr;
    std::function<void(Lodestar::Core&)> prepare = [](auto&) {};
    int shot = 10;

    void TearDown() override { Quit(); }
    void Quit() {
        if (road)
            EXPECT_THAT(road->errors, testing::IsEmpty());
        road.reset();
    }
    void Restart() {
        if (road)
            Lodestar::Kill(*road);
        Quit();
        road.emplace(folder.path, prepare);
        road->Home();
        AtHome();
    }
    void AtHome() {
        farm = road->world.scenes.FindComponent<FarmView>();
        road->Until("free fingers", [&] { return Free(); });
    }
    bool Free() { return !road->world.scenes.FindComponent<EventInterceptionOverlay>()->IsShowing(); }
    void Look(const std::string& name) {
        const std::string test = testing::UnitTest::GetInstance()->current_test_info()->name();
        road->Look(test.substr(0, 8) + std::to_string(shot++) + " " + name);
    }
    int Stars() { return road->Get<ResourceInventoryController>().Stars(); }
    void GiveStars(int count) { road->Get<ResourceInventoryController>().Set(Wishes::Resource::Star, count); }
    int Diamonds() { return road->Get<Wallet>().Diamonds(); }
    template <class T> T& Own() { return road->core.DiContainer().Resolve<T>("MyFarm"); }

    // ---- the ground ----
    Camera::CameraController& Eye() { return *road->world.scenes.FindComponent<Camera::CameraController>(); }
    Engine::Vec2 OnScreen(Engine::Vec3 place) {
        return Engine::Vec2(Engine::Camera::Main(road->world)->WorldToScreen(place));
    }
    void TapOn(Engine::Vec3 place) {
        Eye().SetPointCameraLooksAt(place);
        road->Pass(0.1);
        road->TapAt(OnScreen(place));
        road->Pass(0.1);
    }
    void TapOn(AnimalView& animal) { TapOn(animal.Position() + Engine::Vec3(0, 0.3f, 0)); }
    void Drag(Engine::Vec2 from, Engine::Vec2 to, double seconds, int finger = 0) {  // and stays there
        auto& input = *road->world.FindService<Engine::Input>();
        input.Pointer(finger, Engine::PointerPhase::Down, from);
        for (int i = 1, n = std::max(1, int(seconds * 60)); i <= n; ++i) {
            road->world.Step(1 / 60.0);
            input.Pointer(finger, Engine::PointerPhase::Move, glm::mix(from, to, float(i) / float(n)));
        }
        road->world.Step(1 / 60.0);
    }
    void Lift(Engine::Vec2 at, int finger = 0) {
        road->world.FindService<Engine::Input>()->Pointer(finger, Engine::PointerPhase::Up, at);
        road->world.Step(1 / 60.0);
    }

    // ---- the dogs' talks ----
    bool IsTalking() {
        return road->world.scenes.FindComponent<Narrative::NarrativePanel>()
            ->GetComponent<Engine::CanvasGroup>()
            ->interactable;
    }
    void HearTalk(const char* firstWords) {  // and go on by the back key
        auto& talk = *road->world.scenes.FindComponent<Narrative::NarrativePanel>();
        auto& group = *talk.GetComponent<Engine::CanvasGroup>();
        auto* words = talk.object().FindChild("Speech/Words");
        road->Until(firstWords, [&] { return group.interactable && words->ActiveInHierarchy(); });
        road->Pass(0.5);
        auto& back = road->Get<ButtonBackController>();
        back.TryProcessEscapeActions();
        Look(firstWords);
        EXPECT_EQ(words->GetComponent<Engine::Text>()->text, road->Get<Strings>().Get(firstWords));
        auto& hud = *road->world.scenes.Find("/Hud/Panel")->GetComponent<Engine::CanvasGroup>();
        EXPECT_EQ(hud.alpha, 0) << "its buttons look out behind the speakers";
        for (int presses = 0; presses < 20 && group.interactable; ++presses) {
            back.TryProcessEscapeActions();
            road->Pass(0.5);
        }
        road->Pass(1);
        EXPECT_FALSE(group.interactable || road->Window("ExitGameWindow"));
        EXPECT_EQ(hud.alpha, 1);
    }

    // ---- the board ----
    void OpenBoard() {
        road->Tap("/Hud/Panel/Locked/Billboard");
        road->WaitForWindow("BillboardWindow");
        road->Until("the board's news", [&] { return Free(); });
        Look("board");
    }
    void Pay(const char* task) {
        OpenBoard();
        road->TapIn("BillboardWindow", task);
        road->Until("the board's end", [&] { return !road->Window("BillboardWindow"); });
    }

    // ---- the close-up ----
    UI::AnimalPanel& CloseUp() { return *road->world.scenes.FindComponent<UI::AnimalPanel>(); }
    void TapInCloseUp(const char* name) {
        road->Pass(1);
        road->Tap(CloseUp().GetComponentInChildren<Engine::Button>(name)->object());
    }
};

}
