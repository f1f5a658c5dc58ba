#include "tutorial/AnimatedTutorialController.h"
#include "framework/persistence/LocalStorageImpl.h"
#include "framework/persistence/TestSaves.h"
#include "ui/UiManager.h"
#include <gtest/gtest.h>

namespace Bramblewick::Tutorial {
namespace {

// The event's films, the interface and the player's save in one.
struct Neighbours : Engine::Object, AnimatedTutorialSource, UiManager {
    AnimatedTutorial film{"ice_3", "films/ice"};
    int shown = 0;
    Callback<> close;
    const AnimatedTutorial* OfStartedLevel() override { return film.Identifier.empty() ? nullptr : &film; }
    void ShowDialogWindow(const std::string& name, WindowOptions options, TargetDialog) override {
        EXPECT_EQ(name, "AnimatedTutorialWindow");
        EXPECT_EQ(std::any_cast<AnimatedTutorial>(options.Data).Template, film.Template);
        ++shown;
        close = options.OnCloseCallback;
    }
    bool HasActiveDialogs() const override { return false; }
    bool CanCoverWindow() const override { return true; }
    void ShowSystemWindow(WindowOptions, TargetDialog) override {}
    void ShowExitGameWindow() override {}
    void ShowNotEnoughResourceWindow(Callback<>, Callback<>) override {}
    void ShowTextPopup(const PopupData&) override {}
    PanelBehaviour* FindPanel(std::string_view) override { return nullptr; }
    void RegisterPanel(std::string_view, PanelBehaviour&) override {}
};

TEST(AnimatedTutorials, EachIsShownUntilItHasBeenSeenOnce) {
    Lodestar::TestFolder folder;
    Neighbours neighbours;
    auto start = [&] {
        auto game = std::make_unique<Lodestar::TestGame>(folder,
            std::vector<Lodestar::Module>{[](Injectables& module) { module.Singleton<AnimatedTutorialController>(); }});
        game->core.Mock<AnimatedTutorialSource>(neighbours);
        game->core.Mock<UiManager>(neighbours);
        game->core.CreateCore();
        return game;
    };
    for (int run = 0; run < 3; ++run) {
        auto game = start();
        auto& films = game->Get<AnimatedTutorialController>();
        films.ShowTutorial();
        EXPECT_EQ(neighbours.shown, std::min(run + 1, 2)) << "the first time it was closed by the end of the program";
        EXPECT_EQ(films.IsShowingTutorial(), run < 2);
        if (run == 1) {
            neighbours.close();
            EXPECT_FALSE(films.IsShowingTutorial());
        }
    }
    neighbours.film = {"ice_4", ""};
    auto game = start();
    game->Get<AnimatedTutorialController>().ShowTutorial();
    EXPECT_EQ(neighbours.shown, 2);
}

}
}
