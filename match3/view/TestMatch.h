#pragma once
#include "app/TestGame.h"
#include "engine/input/Input.h"
#include "engine/render/Camera.h"
#include "engine/ui/Widgets.h"
#include "match3/boosters/BoosterInventory.h"
#include "match3/flow/IMatch3Controller.h"
#include "match3/mechanics/Match3Loader.h"
#include "match3/view/FieldView.h"
#include "match3/view/MatchLevel.h"
#include "match3/view/Module.h"
#include "services/GameStart.h"

namespace Bramblewick::Match3::View {

struct LevelStart {
    int level = 1;
    std::uint64_t seed = 0;                  // 0: another one each time
    std::string skin{};                      // of the place that the player comes from
    StageHolder settings{};                  // instead of the level's file
    BoosterType animal = BoosterType::None;  // helps for nothing
    std::vector<BoosterType> boosters{};     // taken along, for nothing
};

// A level in the scene "Match", for tests, tools and benchmarks: with the real view, and with a picture if it has a
// size.
//     TestMatch match({.level = 7, .seed = 1});
//     match.Drag({4, 3}, {4, 4});
//     match.Run(2);
struct TestMatch : TestGame {
    Engine::Graphics* graphics = nullptr;

    explicit TestMatch(const LevelStart& start, int width = 0, int height = 0, const std::string& language = "en")
        : TestGame({.language = language, .width = width, .height = height}) {
        world.journal.echo = true;
        graphics = world.FindService<Engine::Graphics>();
        core.Mock<GameStart::Farm>(nowhere, "MyFarm");
        core.CreateCore();
        SetLevel(start);
        world.scenes.Load("Match");
        Frame(2);
    }
    void Play(const LevelStart& start) {  // in place of the present one
        SetLevel(start);
        Level().Play();
    }
    MatchLevel& Level() { return *world.scenes.FindComponent<MatchLevel>(); }
    FieldView& View() { return *world.scenes.FindComponent<FieldView>(); }
    Match3GameController& Game() { return *Level().Game(); }

    void Frame(int count = 1, double seconds = 1 / 60.0) {
        while (count-- > 0)
            world.Step(seconds);
    }
    bool RunUntilIdle(double limit = 60) {  // until the player may move, or the level is over
        for (int i = 0; i < limit * 60; ++i) {
            if (Game().CanMove() || Game().GetOutcome() != Match3GameController::Outcome::Playing)
                return true;
            Frame();
        }
        return false;
    }

    Engine::Vec2 ScreenOf(Point p) {
        auto at = Engine::Camera::Main(world)->WorldToScreen(View().Grid().FieldToWorld(p));
        return {at.x, at.y};
    }
    void Finger(Engine::PointerPhase phase, Engine::Vec2 at, int id = 0) {
        world.FindService<Engine::Input>()->Pointer(id, phase, at);
    }
    void Tap(Point p) {
        Finger(Engine::PointerPhase::Down, ScreenOf(p));
        Frame();
        Finger(Engine::PointerPhase::Up, ScreenOf(p));
        Frame();
    }
    void Drag(Point from, Point to) {  // the finger has crossed in three frames
        Finger(Engine::PointerPhase::Down, ScreenOf(from));
        for (int i = 1; i <= 3; ++i) {
            Frame();
            Finger(Engine::PointerPhase::Move, glm::mix(ScreenOf(from), ScreenOf(to), float(i) / 3));
        }
        Finger(Engine::PointerPhase::Up, ScreenOf(to));
        Frame();
    }

private:
    struct Nowhere : GameStart::Farm {  // the scene stays when its level is over
        void LoadMyFarm() override {}
    } nowhere;
    void SetLevel(const LevelStart& start) {
        auto level = std::make_shared<Match3Level>();
        level->levelIndex = start.level;
        level->settings = start.settings;
        level->seed = start.seed;
        level->skin = start.skin;
        level->SelectedAnimalBooster = start.animal;
        level->IsTutorialAnimalBooster = true;
        level->selectedBoosters = start.boosters;
        for (auto type : start.boosters)
            Get<BoosterInventory>().MakeFree(type);
        Get<IMatch3Controller>().StartDebugLevel(level);
    }
};

}
