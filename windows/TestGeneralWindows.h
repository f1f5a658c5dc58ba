#pragma once
#include "app/TestGame.h"
#include "engine/ui/Widgets.h"
#include "ui/UiManager.h"
#include <gtest/gtest.h>

namespace Bramblewick {

// Opens windows over a level that stands still, as from its pause.
struct GeneralWindows : testing::Test {
    TestGame game;
    UiManager* ui = nullptr;

    void SetUp() override {
        game.core.CreateCore();
        ui = &game.core.DiContainer().Resolve<UiManager>();
        game.world.scenes.Load("Match");
        game.Run(2);
        game.world.scheduler.SetTimeScale(0);
    }
    template <class T> T& Resolve() { return game.core.DiContainer().Resolve<T>(); }
    template <class T> T* Open(const std::string& name, WindowOptions options = {}, double seconds = 0.6) {
        ui->ShowDialogWindow(name, std::move(options), TargetDialog::NEW);
        game.Run(seconds);
        return Window<T>();
    }
    template <class T> T* Window() {
        auto* window = game.world.scenes.FindComponent<T>();
        return window && window->IsActive() ? window : nullptr;
    }
    void Tap(Engine::Component& window, const char* path) {
        auto* button = window.object().FindChild(path)->GetComponentInChildren<Engine::Button>();
        if (button->IsInteractable())
            button->onClick();
    }
    std::string Text(Engine::Component& window, const char* path) {
        return window.object().FindChild(path)->GetComponent<Engine::Text>()->text;
    }
};

}
