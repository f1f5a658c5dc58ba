#pragma once
#include "engine/scene/World.h"
#include <charconv>

namespace Bramblewick {

// A value for a text's placeholders.
class TextArgument {
public:
    TextArgument() = default;  // nothing: the placeholder disappears
    TextArgument(std::string value) : text(std::move(value)) {}
    TextArgument(std::string_view value) : text(value) {}
    TextArgument(const char* value) : text(value ? value : "") {}
    template <class T>
        requires std::is_arithmetic_v<T>
    TextArgument(T value) {
        char digits[64];
        text.assign(digits, std::to_chars(digits, digits + sizeof digits, value).ptr);
    }
    std::string text;
    REFLECT(text)
};
using TextArguments = std::vector<TextArgument>;

struct LocalisationSettings {
    struct Item {
        std::string language, localeKey;
        REFLECT(language, localeKey)
    };
    std::string defaultLocale;        // until the game has started, and for languages that are not listed
    bool forceDefaultLocale = false;  // whatever the device's language
    std::vector<Item> localeMap;      // from the device's language ("de") to a column of the table
    REFLECT(defaultLocale, forceDefaultLocale, localeMap)
    const std::string* GetLocale(std::string_view language) const;
};

std::string Lower(std::string text);  // A to Z only

// The key of a text about one value of an enumeration: KeyFor("match3_booster_use_", BoosterType::DeleteChip)
// is "match3_booster_use_deletechip".
template <class E> std::string KeyFor(std::string_view prefix, E value) {
    return std::string(prefix) + Lower(Engine::ToText(value));
}

// All texts of the game by key, in the player's language. Keys are lower case. `Strings::Of(world()).Get("lives", 3)`
class Strings : public Engine::Service {
public:
    static Strings& Of(Engine::World& world);  // made when first asked for

    // The key itself when there is no such text.
    std::string Get(const std::string& key) const;
    // With {0}, {1} … replaced; one without its argument disappears.
    template <class... A>
        requires(sizeof...(A) > 0)
    std::string Get(const std::string& key, const A&... arguments) const {
        return GetFormatted(key, {TextArgument(arguments)...});
    }
    std::string GetFormatted(const std::string& key, const TextArguments& arguments) const;
    // With each group of eight hexadecimal digits, such as D83DDE00, turned into its sign.
    std::string GetWithEmoji(const std::string& key) const;
    std::string Decimal(double value) const;      // with one place: "25.6", "25,6"
    std::string Euros(std::string amount) const;  // "0.99" as "€0.99", "0,99 €"
    bool Has(const std::string& key) const;       // in the present language, without a warning

    void Load(const LocalisationSettings& settings);  // the table "strings.tsv"
    void ParseTSV(std::string_view text);
    bool SetLocale(const std::string& locale);  // false, with a warning, when the table has no such column
    const std::string& CurrentLocale() const { return currentLocale; }
    Engine::Event<> LocaleChanged;
    bool IsLoaded() const { return !locales.empty(); }
    std::string Stats() const;
    std::vector<std::string> Keys(const std::string& locale) const;

    static std::string Format(std::string_view text, const TextArguments& arguments);

private:
    std::string WithDecimalPoint(std::string number) const;
    using Locale = std::map<std::string, std::string, std::less<>>;
    std::map<std::string, Locale, std::less<>> locales;
    std::string currentLocale = "en_US";
    LocalisationSettings settings;
};

}
