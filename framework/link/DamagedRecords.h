#pragma once
#include "framework/persistence/Storage.h"
#include <set>

namespace Lodestar {

// What the cloud save should hold, and which of it this device has lost or can't read. The server keeps its copies of
// those: none is uploaded until the player has got it back, or the server has none. All keys are cloud keys.
class DamagedRecords {
public:
    using Keys = std::set<std::string, std::less<>>;
    static constexpr std::string_view prefix = "cloudstorage_";  // of the keys in the local store
    static constexpr std::string_view metaKey = "metainfo";      // there: what the cloud save knows of itself

    void Start(LocalStorage& localStore, SerializationProvider& serializationProvider);
    void Expect(std::string key, RecordShape shape) { shapes.insert_or_assign(std::move(key), shape); }
    bool Reads(const std::string& key) const { return Reads(key, Stored(key)); }  // what is stored here
    bool IsNewPlayer() const { return newPlayer; }
    Keys Doubtful() const;  // the damaged ones; until the game has started also what couldn't be read now

    // Takes what is doubtful from the server's records. False, and nothing more is taken, when the player has gone on
    // without one of them: he must choose.
    bool Mend(const Storage::Texts& theirs);
    // All was cleared on purpose: what isn't here isn't lost, whatever the server still has.
    void Forget() {
        cleared = true;
        damaged.clear();
    }
    // The game has started with what there is.
    void GameStarts();

    Keys damaged;  // kept from run to run

private:
    std::optional<std::string> Stored(const std::string& key) const;
    bool Reads(const std::string& key, const std::optional<std::string>& text) const;
    LocalStorage* store = nullptr;
    SerializationProvider* provider = nullptr;
    std::map<std::string, RecordShape, std::less<>> shapes;
    Keys nowhere;  // the server has none either: not lost, only never written
    bool newPlayer = true, started = false, cleared = false;
};

}
