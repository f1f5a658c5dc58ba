#pragma once
#include "framework/core/Core.h"
#include "text/Strings.h"

namespace Lodestar {
class LocalStorage;
}

namespace Bramblewick {

// Loads the texts and chooses the player's language: the stored one, else the device's.
class StringsController : public Engine::Object {
public:
    static constexpr const char* STORAGE_KEY = "strings";
    struct State {
        std::string currentLocale = "en";
        REFLECT(currentLocale)
    };

    // For what is shown before the core stands: texts in the device's language. Does nothing when there are texts.
    static void LoadEarly(Engine::World& world);

    void OnInjected() override;
    void ChangeLanguage(const std::string& systemLanguage);  // "de", and keeps it; unknown ones change nothing
    const LocalisationSettings& Settings() const { return settings; }

private:
    void OnStart();
    Engine::Dependency<Lodestar::LocalStorage> storage{this};
    Engine::Dependency<Core> core{this};
    LocalisationSettings settings;
    State state;
};

}
