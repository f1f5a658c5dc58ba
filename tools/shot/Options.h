#pragma once
#include <cstdio>
#include <cstdlib>
#include <functional>
#include <sstream>
#include <stdexcept>
#include <string>
#include <vector>

// One option of a tool, and where its value goes: a variable, which keeps its default without the option, or a function
// that answers false to what it can't be. A bool needs no value.
struct Option {
    std::string name;
    std::function<bool(const std::string& value)> take;
    bool needsValue = true;

    Option(const char* option, bool& target)
        : name(option), take([&target](auto&) { return target = true; }), needsValue(false) {}
    Option(const char* option, std::string& target)
        : name(option), take([&target](auto& value) {
              target = value;
              return true;
          }) {}
    template <class Number>
        requires std::is_arithmetic_v<Number>
    Option(const char* option, Number& target)
        : name(option), take([&target](auto& value) {
              std::istringstream in(value);
              return in >> target && in.peek() == EOF;
          }) {}
    Option(const char* option, std::function<bool(const std::string&)> call) : name(option), take(std::move(call)) {}
};

// --size 540x960, of one picture
inline Option SizeOption(int& width, int& height) {
    return {"--size", [&](const std::string& value) {
                return std::sscanf(value.c_str(), "%dx%d", &width, &height) == 2 && width > 0 && height > 0;
            }};
}

// Reads a tool's command line and answers with what stands there by itself. When that is less than the tool needs, or
// --help is asked for, it shows the help and ends the program.
//     auto names = ReadOptions(count, arguments, help, 2, {{"--columns", columns}, {"--hud", hud}});
inline std::vector<std::string> ReadOptions(
    int count, char** arguments, const char* help, std::size_t needed, const std::vector<Option>& options) {
    std::vector<std::string> names;
    for (int i = 1; i < count; ++i) {
        const std::string word = arguments[i];
        if (!word.starts_with("--")) {
            names.push_back(word);
            continue;
        }
        if (word == "--help") {
            std::fputs(help, stdout);
            std::exit(0);
        }
        auto option = std::ranges::find(options, word, &Option::name);
        if (option == options.end())
            throw std::runtime_error("there is no option " + word);
        if (option->needsValue && ++i == count)
            throw std::runtime_error(word + " needs a value");
        if (!option->take(arguments[i]))
            throw std::runtime_error(word + " can't be \"" + arguments[i] + "\"");
    }
    if (names.size() < needed) {
        std::fputs(help, stdout);
        std::exit(2);
    }
    return names;
}
