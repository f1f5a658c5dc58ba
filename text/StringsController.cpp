#include "text/StringsController.h"
#include "content/AssetLookup.h"
#include "framework/core/Check.h"
#include "framework/persistence/DeviceSettings.h"

namespace Bramblewick {

using namespace Engine;

static std::unique_ptr<LocalisationSettings> LoadSettings(World& world) {
    return AssetLookup::Of(world).ResourceLoad<LocalisationSettings>("localisationSettings", "common/base_db");
}

static std::string FirstLocale(const LocalisationSettings& settings, World& world) {
    if (auto chosen = DeviceSettings::Of(world).Get<StringsController::State>(StringsController::STORAGE_KEY))
        return chosen->currentLocale;
    if (settings.forceDefaultLocale)
        return settings.defaultLocale;
    auto* own = settings.GetLocale(world.systemLanguage);
    return own ? *own : StringsController::State().currentLocale;
}

void StringsController::LoadEarly(World& world) {
    auto& strings = Strings::Of(world);
    if (strings.IsLoaded())
        return;
    auto settings = LoadSettings(world);
    if (!settings)
        return;  // the game's start will say so
    strings.Load(*settings);
    strings.SetLocale(FirstLocale(*settings, world));
}

void StringsController::OnInjected() {
    auto loaded = LoadSettings(world());
    Check::NotNull(loaded, "Localisation settings was not found!");
    settings = *loaded;
    Strings::Of(world()).Load(settings);
    Strings::Of(world()).SetLocale(FirstLocale(settings, world()));
    core->onStart.Add(this, [this] { OnStart(); });
}

void StringsController::OnStart() {
    if (auto stored = DeviceSettings::Of(world()).GetOrTakeFrom<State>(*storage, STORAGE_KEY))
        state = *stored;
    else
        state.currentLocale = FirstLocale(settings, world());
    Strings::Of(world()).SetLocale(state.currentLocale);
}

void StringsController::ChangeLanguage(const std::string& systemLanguage) {
    auto* locale = settings.GetLocale(systemLanguage);
    if (!locale)
        return;
    state.currentLocale = *locale;
    DeviceSettings::Of(world()).Put(STORAGE_KEY, state);
    Strings::Of(world()).SetLocale(*locale);  // all texts on the screen follow
}

}
