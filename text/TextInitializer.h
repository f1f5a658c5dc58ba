#pragma once
#include "engine/ui/Widgets.h"
#include "framework/core/BaseBehaviour.h"
#include "text/Strings.h"

namespace Bramblewick {

struct StringsComponent {
    virtual void SetParameters(TextArguments arguments) = 0;  // shown from the next Fill on
    virtual void Fill() = 0;

protected:
    ~StringsComponent() = default;
};

// Shows the text of a key on the Text beside it, and follows the language:
//     "Text": {…}, "TextInitializer": {"key": "bank_title"}
class TextInitializer : public BaseBehaviour, public StringsComponent {
public:
    void SetKey(std::string value) { key = std::move(value); }  // shown from the next Fill on
    void Show(std::string value) {
        SetKey(std::move(value));
        Fill();
    }
    const std::string& Key() const { return key; }
    void SetParameters(TextArguments arguments) override;
    void Fill() override {
        Initialize();
        FillText();
    }
    void Initialize();
    void FillText();
    void SubscribeToEvents() override;
    void UnsubscribeFromEvents() override;
    COMPONENT(TextInitializer, BaseBehaviour, StringsComponent)
    REFLECT(key, parameters)
protected:
    void OnAwake() override {  // nobody sees the template's own words
        if (!initialized) {
            Parameters = FromScene();
            FillText();
        }
    }
    void OnStart() override { Initialize(); }

private:
    TextArguments FromScene() const;
    std::string key;                      // empty: whoever shows it sets one first
    std::vector<std::string> parameters;  // {0}, {1} … as the scene's author gave them
    TextArguments Parameters;
    bool initialized = false;
    std::string shownLocale;
    Engine::Self<Engine::Text> text{this};
};

// A text whose own words are a key.
class StringIdTextComponent : public Engine::Text {
public:
    void OnEnable() override {
        if (!text.empty())
            SetText(Strings::Of(world()).Get(text));
    }
    COMPONENT(StringIdTextComponent, Engine::Text)
};

}
