#include "text/TextInitializer.h"

namespace Bramblewick {

TextArguments TextInitializer::FromScene() const {
    if (parameters.empty())
        return {{}};  // placeholders disappear
    return {parameters.begin(), parameters.end()};
}

void TextInitializer::Initialize() {
    if (initialized)
        return;
    initialized = true;
    Parameters = FromScene();
    FillText();
}

void TextInitializer::FillText() {
    auto& strings = Strings::Of(world());
    shownLocale = strings.CurrentLocale();
    if (text && !key.empty())
        text->SetText(strings.GetFormatted(key, Parameters));
}

void TextInitializer::SetParameters(TextArguments arguments) {
    Initialize();
    Parameters = arguments.empty() ? TextArguments{{}} : std::move(arguments);
}

void TextInitializer::SubscribeToEvents() {
    BaseBehaviour::SubscribeToEvents();
    auto& strings = Strings::Of(world());
    strings.LocaleChanged.Add(this, [this] { FillText(); });
    if (initialized && shownLocale != strings.CurrentLocale())
        FillText();  // the language has changed while this was hidden
}
void TextInitializer::UnsubscribeFromEvents() {
    BaseBehaviour::UnsubscribeFromEvents();
    Strings::Of(world()).LocaleChanged.Remove(this);
}

}
