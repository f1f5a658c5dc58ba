#pragma once
#include "framework/core/Core.h"

namespace Bramblewick {
namespace SceneLoading {
class SceneLoader;
}

// What the device's back key does: each window, panel and screen adds its action while it is open, and the
// key runs only the newest, even if that one declines.
//     buttonBack->EscapeActions.Add(this, [this] { Close(); });      when it opens
//     buttonBack->EscapeActions.Remove(this);                        when it goes
class ButtonBackController : public Engine::Object {
public:
    class Actions {
    public:
        // An action ends with its owner. above: it goes before all others, newer ones too.
        int Add(const Engine::Object* owner, std::function<void()> action, bool above = false);
        void Remove(int id);
        void Remove(const Engine::Object* owner);  // all of its own
        bool Empty() const { return !Newest(); }

    private:
        friend class ButtonBackController;
        struct Entry {
            int id;
            bool above;
            Engine::Life owner;
            std::function<void()> action;
        };
        const Entry* Newest() const;
        std::vector<Entry> entries;
        int lastId = 0;
    };
    Actions EscapeActions;
    bool CanProcess = true;          // not from the start of a scene load until its loading screen has gone
    void TryProcessEscapeActions();  // as if the key had been pressed

    void OnInjected() override;

private:
    Engine::Dependency<Lodestar::Core> core{this};
    Engine::Dependency<SceneLoading::SceneLoader> sceneLoader{this};
};

}
