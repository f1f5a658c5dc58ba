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
    if (text && !key.empty())
        text->SetText(Strings::Of(world()).GetFormatted(key, Parameters));
}

void TextInitializer::SetParameters(TextArguments arguments) {
    Initialize();
    Parameters = arguments.empty() ? TextArguments{{}} : std::move(arguments);
}

void TextInitializer::SubscribeToEvents() {
    BaseBehaviour::SubscribeToEvents();
    Strings::Of(world()).LocaleChanged.Add(this, [this] { FillText(); });
}
void TextInitializer::UnsubscribeFromEvents() {
    BaseBehaviour::UnsubscribeFromEvents();
    Strings::Of(world()).LocaleChanged.Remove(this);
}

}
