/*
 * Keeps a world's developer commands and its latest log lines, and runs typed text as commands.
 * Run splits a line into parts, looks up the newest living command of that name and checks the
 * number of arguments; the command's own run function then has ReadArgument turn each text into a
 * typed value. Run reports through the world's journal, and the listener set up in Listen stores
 * what the journal says in the log, so typed lines, answers and errors end up beside all other
 * messages.
 */
#include "engine/console/Console.h"
#include "engine/base/Files.h"
#include <algorithm>
#include <cstdio>

namespace Engine {

// Tells a text that doesn't fit its type from what a command itself throws: Run answers the first
// with a warning and false, the second with a logged exception and true.
struct BadArgument : std::runtime_error {
    using std::runtime_error::runtime_error;
};

Console& Console::Of(const Object& anyone) {
    auto& world = anyone.world();
    if (auto* known = world.FindService<Console>())
        return *known;
    auto& made = world.AddService(std::make_unique<Console>());
    // Has to follow AddService, as the constructor is given no world whose journal it could listen
    // to.
    made.Listen();
    return made;
}

void Console::Listen() {
    world().journal.onMessage.Add(this, [this](Severity severity, const std::string& text) {
        lines.push_back({severity, world().scheduler.RealNow(), text});
        if (lines.size() > maxLines)
            lines.pop_front();
        if (severity == Severity::Exception && openOnException)
            Show();
    });
    // A later command named ClearLog or Help hides the one made here while its owner lives.
    Add(this, "ClearLog", "Empties this log", [this] { Clear(); });
    Add(this, "Help", "Lists the commands", [this] {
        for (auto* c : Commands())
            world().journal.Write(Severity::Info, c->Usage() + (c->description.empty() ? "" : "    " + c->description));
    });
}

// Commands of dead owners are dropped here; until then Find skips them. The reference points into
// a vector, so set what you need on it before the next Add or Remove.
Console::Command& Console::Add(Command command) {
    std::erase_if(commands, [](auto& c) { return !c.owner; });
    return commands.emplace_back(std::move(command));
}
// Takes away all commands of this owner. An older one of the same name that they hid can be found
// again.
void Console::Remove(const Object* owner) {
    std::erase_if(commands, [&](auto& c) { return c.owner == owner->Alive(); });
}

// Searches from the back so that the latest of several equal names wins. The pointer holds only
// until the list of commands changes.
const Console::Command* Console::Find(std::string_view name) const {
    auto found = std::find_if(commands.rbegin(), commands.rend(), [&](auto& c) { return c.owner && c.name == name; });
    return found == commands.rend() ? nullptr : &*found;
}

std::vector<const Console::Command*> Console::Commands() const {
    std::vector<const Command*> all;
    // An entry stays only if Find would pick that very one, which leaves out dead and hidden
    // commands.
    for (auto& c : commands)
        if (Find(c.name) == &c)
            all.push_back(&c);
    std::sort(all.begin(), all.end(), [](auto* a, auto* b) { return a->name < b->name; });
    return all;
}

// Calls itself for what lists and optionals hold: an optional list of integers reads [number,…].
static std::string Name(const Type& type) {
    switch (type.kind) {
    case Type::Kind::Bool: return "true|false";
    case Type::Kind::Integer: return "number";
    case Type::Kind::Real: return "1.5";
    case Type::Kind::Text: return "text";
    case Type::Kind::List: return Name(type.element()) + ",…";
    case Type::Kind::Optional: return "[" + Name(type.element()) + "]";
    default: return type.id ? std::string(type.id->ShortName()) : "value";
    }
}
std::string Console::Command::Usage() const {
    std::string text = name;
    for (auto type : arguments)
        text += ' ' + Name(type());
    return text;
}

// ---- Arguments ----
static std::vector<std::string> Split(std::string_view line) {
    // Spaces inside quotes or brackets don't split: Take "two words" [4, 5] gives three parts.
    // Quotes stay in the part, since ReadArgument looks for them.
    std::vector<std::string> parts;
    for (std::size_t i = 0; i < line.size();) {
        if (std::isspace((unsigned char)line[i])) {
            ++i;
            continue;
        }
        std::string part;
        bool quoted = false;
        int depth = 0;
        for (; i < line.size() && (quoted || depth || !std::isspace((unsigned char)line[i])); ++i) {
            char c = line[i];
            if (c == '"')
                quoted = !quoted;
            if (!quoted && (c == '[' || c == '{'))
                ++depth;
            // A closing bracket without an opening one is an ordinary character, so the depth
            // can't fall below zero.
            if (!quoted && (c == ']' || c == '}') && depth)
                --depth;
            part += c;
        }
        parts.push_back(std::move(part));
    }
    return parts;
}

// Rewrites the typed text as JSON and leaves the conversion to ReadJson. Numbers and true pass as
// they are, Pear becomes "Pear", and a text that begins with a quote or a bracket counts as JSON
// already.
void Console::ReadArgument(const Type& type, void* value, const std::string& text) {
    const Type* inner = &type;
    // What the optional holds decides about quotes, but ReadJson still gets the whole type.
    while (inner->kind == Type::Kind::Optional)
        inner = &inner->element();
    bool marked = text.starts_with('"') || text.starts_with('[') || text.starts_with('{');
    std::string json = text;
    if (inner->kind == Type::Kind::List && !marked) {
        json = '[';
        bool words = inner->element().kind == Type::Kind::Text || inner->element().kind == Type::Kind::Enum;
        // For a list of texts a,b becomes ["a","b"]. After the last part, at lies one past the
        // size, which ends the loop.
        for (std::size_t at = 0; at <= text.size();) {
            auto end = std::min(text.find(',', at), text.size());
            auto part = text.substr(at, end - at);
            json += (at ? "," : "") + (words ? Json::Text(part).Print() : part);
            at = end + 1;
        }
        json += ']';
    } else if (!marked &&
        (inner->kind == Type::Kind::Text || inner->kind == Type::Kind::Enum || inner->kind == Type::Kind::Custom))
        json = Json::Text(text).Print();
    try {
        ReadJson(type, value, json);
    } catch (const std::exception&) {
        throw BadArgument(text + " is no " + Name(*inner));
    }
}

bool Console::Run(std::string_view line) {
    auto parts = Split(line);
    if (parts.empty())
        return false;
    auto& journal = world().journal;
    auto* found = Find(parts[0]);
    // A name alone has no arguments to hide. For a secret command LogIn 5 word is logged as LogIn
    // and dots.
    bool open = parts.size() == 1 || (found && !found->secret);  // an unknown one may be a secret one misspelt
    journal.Write(Severity::Info, "> " + (open ? std::string(line) : parts[0] + " ..."));
    if (!found)
        return journal.Write(Severity::Warning, "There is no command " + parts[0]), false;
    auto command = *found;  // it may remove itself
    parts.erase(parts.begin());
    if (parts.size() < command.needed || parts.size() > command.arguments.size())
        return journal.Write(Severity::Warning, "Write it as: " + command.Usage()), false;
    try {
        auto answer = command.run(parts);
        if (!answer.empty())
            journal.Write(Severity::Info, answer);
    } catch (const BadArgument& error) {
        // The error's text repeats the argument, so a secret command shows its usage instead.
        journal.Write(
            Severity::Warning, command.secret ? "Write it as: " + command.Usage() : command.name + ": " + error.what());
        return false;
    } catch (...) {
        journal.Exception(command.name.c_str(), std::current_exception());
    }
    return true;
}

// ---- The log as a page ----
std::string AsHtml(const std::string& text) {
    // Goes character by character, so the & of an entity just written is not escaped again.
    std::string out;
    for (char c : text) {
        if (c == '<')
            out += "&lt;";
        else if (c == '>')
            out += "&gt;";
        else if (c == '&')
            out += "&amp;";
        else
            out += c;
    }
    return out;
}

bool Console::ExportHtml(const std::string& path) const {
    // Indexed by severity, so the order must follow that enumeration; the names are also the style
    // classes below.
    static constexpr const char* kinds[] = {"info", "warning", "error", "exception"};
    std::string page =
        "<!DOCTYPE html>\n<html><head><meta charset=\"utf-8\"><title>Log</title><style>\n"
        "body{font:14px monospace;background:#fdf6e9;color:#4a2c17}pre{margin:2px 0;white-space:pre-wrap}\n"
        ".warning{color:#b26a00}.error,.exception{color:#b3261e}.exception{font-weight:bold}\n</style></head><body>\n";
    for (auto& line : lines) {
        char time[32];
        std::snprintf(time, sizeof time, "%9.3f  ", line.time);
        page +=
            std::string("<pre class=\"") + kinds[int(line.severity)] + "\">" + time + AsHtml(line.text) + "</pre>\n";
    }
    return WriteFile(path, page + "</body></html>\n");
}

void Console::Show() { shown = true; }
// Without mayClose it closes at once; a console already hidden doesn't ask.
void Console::Hide() {
    if (shown && (!mayClose || mayClose()))
        shown = false;
}

}
