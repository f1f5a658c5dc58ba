/*
 * Reads the script of the triggers from JSON into TriggersDB::info, and can write it back as text.
 * Load fetches the text and hands it to Parse, which reads the general part at once and then each
 * block alone through ReadOne, so that a faulty block doesn't spoil the others. Before a block is
 * read, its conditions are prepared: gaps are filled or refused, depending on whether the block
 * stands in its own file. Faults travel as exceptions, up to Parse for one block and up to Load
 * for the whole.
 */
#include "triggers/TriggersDB.h"
#include "content/AssetLookup.h"
#include "framework/core/Log.h"
#include "triggers/TriggersDBValidator.h"

namespace Bramblewick::Triggers {

using Engine::Json;
using Engine::JsonError;

// Defined here and not in the header, because unique_ptr needs the full TriggersDBValidator to
// destroy it, and the header just declares that class.
TriggersDB::TriggersDB() = default;
TriggersDB::TriggersDB(TriggersDB&&) noexcept = default;
TriggersDB& TriggersDB::operator=(TriggersDB&&) noexcept = default;
TriggersDB::~TriggersDB() = default;

static const char* const fileName = "triggers.json";
static const char* const bundle = "common/base_db";

bool TriggersDB::Load(AssetLookup& content) {
    auto text = content.ResourceText(fileName, bundle);
    if (!text || text->empty()) {
        Log::Error("Cannot load trigger db!");
        return false;
    }
    try {
        Parse(*text, [&](const std::string& file) { return content.ResourceText(file, bundle); });
        return true;
    } catch (const std::runtime_error& error) {
        Log::Error("Cannot load trigger db! " + std::string(error.what()));
        // Drops what was read before the fault, so callers find an empty database and not half of
        // one.
        info = {};
        return false;
    }
}

// A missing text gives an empty database and a line in the log, while a fault in the text itself
// is thrown to the caller, unlike in Load.
TriggersDB TriggersDB::LoadFromJson(const std::optional<std::string>& text, const ReadBlock& readBlock) {
    TriggersDB database;
    if (text)
        database.Parse(*text, readBlock);
    else
        Log::Error("Cannot load trigger db from null!");
    return database;
}

// ---- conditions ----

// What a condition is written with, and the usual values, which a block in a file of its own may leave out.
static const std::vector<std::pair<const char*, Json>>& Members() {
    // Each usual value also shows which kind of number its member takes: Integer for intValue,
    // Real for floatValue. Prepare compares against that.
    static const std::vector<std::pair<const char*, Json>> members{
        {"valueKey", Json::Text("")},
        {"neededForReadiness", Json::Integer(1)},
        {"comparisonType", Json::Text("Equals")},
        {"intValue", Json::Integer(0)},
        {"floatValue", Json::Real(0)},
        {"boolValue", Json::Bool(false)},
        {"stringValue", Json::Text("")},
        {"leftHandCondition", {}},
        {"rightHandCondition", {}},
    };
    return members;
}

// Makes it fit for reading. `place` is for messages; empty: the author may leave members out.
static void Prepare(Json& condition, const std::string& place) {
    auto* type = condition.Find("type");
    // No object, or the type Undefined, means no condition. Both become an empty value, which also
    // ends the descent into sides that aren't used.
    if (condition.kind != Json::Kind::Object || (type && type->text == "Undefined")) {
        condition = {};
        return;
    }
    for (auto& [name, usual] : Members()) {
        auto* found = condition.Find(name);
        // With an empty `place` gaps are filled and the loop goes on; otherwise a gap is an error.
        if (place.empty()) {
            if (!found)
                condition.Set(name, usual);
            continue;
        }
        if (!found)
            throw JsonError(place + "a condition has no member \"" + name + '"');
        auto isNumber = [](const Json& json) {
            return json.kind == Json::Kind::Integer || json.kind == Json::Kind::Real;
        };
        // An Integer under floatValue is refused, as the usual value there is a Real. Other kinds
        // aren't compared here.
        if (isNumber(usual) && isNumber(*found) && found->kind != usual.kind)
            throw JsonError(place + '"' + name + "\" of a condition is the wrong kind of number");
    }
    // Fits both leftHandCondition and rightHandCondition, so nested conditions are prepared to any
    // depth. It runs after the loop above, and so also meets sides that were just filled in.
    for (std::size_t i = 0; i < condition.names.size(); ++i)
        if (condition.names[i].ends_with("HandCondition"))
            Prepare(condition.items[i], place);
}

// Gives the list itself and not a copy, so callers can change or empty it in place. Null means
// that there is no such member.
static std::vector<Json>* List(Json& owner, std::string_view name) {
    for (std::size_t i = 0; i < owner.names.size(); ++i)
        if (owner.names[i] == name)
            return &owner.items[i].items;
    return nullptr;
}

static void PrepareBlock(Json& block, const std::string& place) {
    if (auto* triggers = List(block, "triggers"))
        for (auto& trigger : *triggers)
            if (auto* conditions = List(trigger, "conditionsSequence"))
                for (auto& condition : *conditions)
                    Prepare(condition, place);
}

// ---- the whole ----

void TriggersDB::Parse(std::string_view text, const ReadBlock& readBlock) {
    info = {};
    auto tree = Json::Parse(text, fileName);
    std::vector<Json> blocks;
    // Takes the blocks out of the tree, so that ReadInto below sees an empty list and can't fail
    // on one of them.
    if (auto* list = List(tree, "blocks"))
        blocks = std::exchange(*list, {});
    tree.ReadInto(Engine::TypeOf<TriggerInfo>(), &info, {.source = fileName});
    for (auto& entry : blocks) {
        // Added before reading, so a block that fails keeps its place and key. RebuildBlocks then
        // still finds the key, and doesn't remove the saved block as gone.
        auto& block = info.blocks.emplace_back();
        try {
            ReadOne(entry, block, readBlock);
        } catch (const std::runtime_error& error) {
            Log::Error("The block of triggers " + block.key + " is left out: " + error.what());
            block.triggers.clear();
            block.isBroken = true;
        }
    }
}

void TriggersDB::ReadOne(Json& entry, TriggerBlock& block, const ReadBlock& readBlock) {
    bool own = entry.kind == Json::Kind::Text;
    block.file = fileName;
    if (own) {
        // Set before anything can throw, so that the message in Parse can name the block.
        block.key = entry.text;
        if (entry.text.find_first_of("/\\.") != std::string::npos)  // the list may come from a content server
            throw JsonError(std::string(fileName) + ": \"" + entry.text + "\" is no key of a block");
        // The key "first_swap" leads to "triggers/first_swap.json"; a key such as "a/b" has been
        // refused above, so the path stays in that folder.
        block.file = "triggers/" + entry.text + ".json";
        auto text = readBlock ? readBlock(block.file) : std::nullopt;
        if (!text)
            throw JsonError(std::string(fileName) + " names " + block.file + ", which isn't there");
        entry = Json::Parse(*text, block.file);
    }
    // Read ahead of the rest, because the messages of PrepareBlock need the key.
    if (auto* key = entry.Find("key"); key && !own)
        block.key = key->text;
    // The same choice twice: a block in its own file may leave out members of conditions, but is
    // read strictly; one inside triggers.json must have them all.
    PrepareBlock(entry, own ? "" : std::string(fileName) + ": " + block.key + ": ");
    entry.ReadInto(Engine::TypeOf<TriggerBlock>(), &block, {.strict = own, .source = block.file});
    for (std::size_t i = 0; i < block.triggers.size(); ++i)
        block.triggers[i].indexInBlock = int(i);
}

// ---- for tools ----

std::optional<std::string> TriggersDB::TrySave() {
    // Made at the first call and kept, so that its findings can be read after a refusal.
    if (!Validator)
        Validator = std::make_unique<TriggersDBValidator>();
    if (!Validator->IsValid(*this))
        return {};
    return Save();
}

// Blocks from files of their own are written in full inside the list; `file` and isBroken aren't
// reflected, and so don't appear.
std::string TriggersDB::Save() const { return Json::Of(info).Print(true); }

}
