#pragma once
#include "framework/core/Core.h"
#include "framework/persistence/Storage.h"
#include "framework/persistence/StorageEncrypter.h"

namespace Lodestar {

// A map in memory, mirrored to "storage.db": pairs of lines, key and value.
class LocalStorageImpl : public Engine::Object, public LocalStorage {
public:
    using Config = LocalStorageConfig;
    static std::string FilePath(const Engine::World& world);  // empty: this world keeps nothing
    static void DeleteStorage(Engine::World& world);

    void OnInjected() override;
    void Save(bool immediatly) override;
    void Clear() override;
    bool Remove(std::string_view key) override;
    bool IsFrozen() const override { return frozen; }
    void SetFrozen(bool value) override { frozen = value; }
    void Append(const Texts& texts) override;
    void PutSerialized(std::string_view key, std::string_view text) override;
    std::optional<std::string> GetSerialized(std::string_view key) override;
    Texts Data() override;
    bool Read(std::string_view key, const Engine::Type& type, void* value) override;
    bool ReadIfSound(std::string_view key, const Engine::Type& type, void* value) override;
    bool Write(std::string_view key, const Engine::Type& type, const void* value) override;
    void Delete() override { DeleteStorage(world()); }
    void SetAside(const std::string& name) override;
    bool TakeBack(const std::string& name) override;
    bool HasAside(const std::string& name) const override;
    bool IsSound(std::string_view copy) const override;
    bool WasDamaged() const override { return wasDamaged; }
    bool Exists() const;

private:
    void Load();                                             // once, before the first use
    int Parse(std::string_view content, Texts& into) const;  // of a file; how many values can't be read
    std::string PathAside(const std::string& name) const;
    void PutText(std::string_view key, std::string_view text);  // refuses what isn't JSON
    std::string Decipher(std::string_view line) const;
    void WriteLater();
    Engine::Routine WriteAfterFrame();
    void StartWrite();  // of what is stored now
    bool Finish();      // of a write: reports a failure, or tells the subscribers

    Engine::Dependency<Core> core{this};
    Engine::Dependency<SerializationProvider> serializationProvider{this};
    Texts cache;
    std::shared_ptr<std::string> fileText =
        std::make_shared<std::string>();  // kept, like the next one, because fresh memory is slow
    std::string spare;
    StorageEncrypter encrypter;
    bool loaded = false, frozen = false, wasDamaged = false;
    bool pending = false;  // a write after the frame is on its way
};

}
