#pragma once
#include "engine/base/Json.h"
#include "engine/scene/World.h"
#include <deque>

namespace Engine {

// Commands that developers type, and the latest lines of the journal.
//
//     auto& console = Console::Of(*this);
//     console.Add(this, "AddCoins", "Gives coins", [this](int count) { wallet->Add(count); });
//     console.Run("AddCoins 500");
//
// Arguments are whatever data can hold: numbers, true, names of enumerations, texts (in quotes when they have spaces),
// lists as 1,2,3 or [1,2,3]. Trailing std::optional ones may be left out. What a command returns is written to the log.
class Console : public Service {
public:
    static Console& Of(const Object& anyone);

    // Commands end with their owner. Of two with one name the later holds, as long as it lives.
    //     console.Add(this, "LogIn", "With a password", …).secret = true;      // its arguments never reach the log
    template <class F> auto& Add(const Object* owner, std::string name, std::string description, F call) {
        return AddTyped(owner, std::move(name), std::move(description), std::function(std::move(call)));
    }
    template <class F> auto& Add(const Object* owner, std::string name, F call) {
        return Add(owner, std::move(name), {}, std::move(call));
    }
    void Remove(const Object* owner);
    // False, with one line in the log that says why, when there is no such command or the arguments don't fit. What the
    // command itself throws is logged as an exception.
    bool Run(std::string_view line);

    struct Command {
        Life owner;
        std::string name, description;
        std::vector<TypeGetter> arguments;
        std::size_t needed;  // without the optional ones
        std::function<std::string(const std::vector<std::string>& texts)> run;
        bool secret = false;
        std::string Usage() const;  // "AddCoins number"
    };
    std::vector<const Command*> Commands() const;  // by name, those that hold

    struct Line {
        Severity severity;
        double time;  // seconds since the start
        std::string text;
    };
    const std::deque<Line>& Lines() const { return lines; }
    void Clear() { lines.clear(); }
    bool ExportHtml(const std::string& path) const;  // a page of all lines; false when it can't be written

    void Show();
    void Hide();  // asks mayClose first
    bool IsShown() const { return shown; }
    std::function<bool()> mayClose;  // none: yes
    bool openOnException = false;

    static constexpr std::size_t maxLines = 2000;
    Console() = default;

private:
    template <class R, class... A>
    Command& AddTyped(const Object* owner, std::string name, std::string description, std::function<R(A...)> call) {
        Command c{owner->Alive(), std::move(name), std::move(description), {&TypeOf<std::decay_t<A>>...},
            Needed<std::decay_t<A>...>(), {}, false};
        c.run = [call = std::move(call)](const std::vector<std::string>& texts) {
            std::tuple<std::decay_t<A>...> values;
            std::size_t i = 0;
            std::apply(
                [&](auto&... value) {
                    ((i < texts.size() ? ReadArgument(TypeOf<std::decay_t<decltype(value)>>(), &value, texts[i])
                                       : void(),
                         ++i),
                        ...);
                },
                values);
            if constexpr (std::is_void_v<R>)
                return std::apply(call, values), std::string();
            else
                return ToJson(std::decay_t<R>(std::apply(call, values)));
        };
        return Add(std::move(c));
    }
    template <class... A> static constexpr std::size_t Needed() {
        std::size_t count = 0, needed = 0;
        ((++count, needed = IsOptional<A>::value ? needed : count), ...);
        return needed;
    }
    template <class T> struct IsOptional : std::false_type {};
    template <class T> struct IsOptional<std::optional<T>> : std::true_type {};
    static void ReadArgument(const Type& type, void* value, const std::string& text);  // throws std::runtime_error
    Command& Add(Command command);
    const Command* Find(std::string_view name) const;
    void Listen();

    std::vector<Command> commands;
    std::deque<Line> lines;
    bool shown = false;
};

std::string AsHtml(const std::string& text);

}
