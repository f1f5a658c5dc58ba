#pragma once
#include "framework/core/Core.h"
#include "framework/persistence/Storage.h"

namespace Lodestar {

struct MigrationEvents;

// What DataController<T> does whatever its state is.
class DataControllerBase : public Engine::Object {
public:
    virtual const char* componentName() const = 0;  // the key of its state, for ever the same
    void OnInjected() override;                     // subclasses call it first
    void Save();                                    // nothing before the load and after the core's stop
    void Reset() { CreateData(); }                  // to the default state; stored by the next Save
protected:
    virtual void Init() = 0;  // all controllers have loaded their states
    virtual void OnStart() { Load(); }
    virtual void LoadData() = 0;
    virtual void Load();
    virtual void CreateData() = 0;
    virtual void ExpectData() = 0;

    // Steps that bring a save of an older version up to date; they run before any state is loaded, so they read what is
    // stored themselves. Named "Migration_1_4_0_BeforeStart", "…_Start" or "…_Complete"; listed in OnInjected.
    void AddMigration(std::string name, std::function<void()> step) {
        migrations.emplace_back(std::move(name), std::move(step));
    }
    template <class TEvents> void FollowMigrations(TEvents& events) {  // MigrationEvents, in OnInjected
        events.onMigrationBeforeStart.Add(this, [this](const std::string& id) { OnMigrationBeforeStart(id); });
        events.onMigrationStart.Add(this, [this](const std::string& id) { OnMigrationStart(id); });
        events.onMigrationComplete.Add(this, [this](const std::string& id) { OnMigrationComplete(id); });
        events.onMigrationSought.Add(this, [this](const std::string& id, bool& known) { known |= HasMigration(id); });
    }
    void OnMigrationBeforeStart(const std::string& id) { InvokeMethod(id + "_BeforeStart"); }
    void OnMigrationStart(const std::string& id) { InvokeMethod(id + "_Start"); }
    void OnMigrationComplete(const std::string& id) { InvokeMethod(id + "_Complete"); }

    Engine::Dependency<CloudStorage> storage{this};
    Engine::Dependency<Core> core{this};
    Engine::Dependency<SerializationProvider> serializationProvider{this};

private:
    virtual bool IsLoaded() const = 0;
    virtual void Put() = 0;
    void InvokeMethod(const std::string& name);
    bool HasMigration(const std::string& id) const;  // in any phase
    std::vector<std::pair<std::string, std::function<void()>>> migrations;
    bool wasStored = false;  // and could be read: what is damaged stays for the server to mend
    bool coreStopped = false;
};

template <class T> struct DataContainer {
    std::unique_ptr<T> state;
    REFLECT(state)
};

// Base of every controller with a saved state, a record with REFLECT:
//
//     class ShopController : public DataController<ShopState>, public Shop {
//         const char* componentName() const override { return "shop"; }
//         void Init() override {}                              // after the load, once all others have loaded too
//         std::unique_ptr<ShopState> CreateDefaultState() override { return std::make_unique<ShopState>(); }
//         void Buy() { Data()->coins -= 5; Save(); }
//     };
template <class T> class DataController : public DataControllerBase {
public:
    T* Data() const { return dataContainer ? dataContainer->state.get() : nullptr; }  // nullptr before the load
protected:
    // What the store holds, whatever is loaded; for migrations.
    std::unique_ptr<T> Stored() {
        auto kept = Read();
        return kept ? std::move(kept->state) : nullptr;
    }
    // In OnInjected. Of two saves of a player one goes; merge(kept, gone) takes over what must not go with it, and says
    // whether there was any.
    void CarryOver(std::function<bool(T& kept, const T& gone)> merge) {
        storage->beforeServerData.Add(this, [this, merge](CloudStorage::Texts& theirs) {
            auto kept = StateIn(theirs);
            if (!kept)
                kept = CreateDefaultState();
            if (merge(*kept, *Data()))
                theirs[componentName()] = serializationProvider->serialize(DataContainer<T>{std::move(kept)});
        });
        storage->beforeLocalData.Add(this, [this, merge](const CloudStorage::Texts& theirs) {
            if (auto gone = StateIn(theirs); gone && merge(*Data(), *gone))
                Save();
        });
    }
    std::unique_ptr<T> StateIn(const CloudStorage::Texts& save) const {
        auto found = save.find(componentName());
        return found == save.end() ? nullptr
                                   : serializationProvider->deserialize<DataContainer<T>>(found->second).state;
    }
    virtual std::unique_ptr<T> CreateDefaultState() { return std::make_unique<T>(); }
    // Of what was read: brings numbers within what the rules can bear. A save may be damaged, or written by hand.
    virtual void PutRight(T& /*state*/) {}
    void LoadData() override { dataContainer = Read(); }
    void CreateData() override {
        dataContainer.emplace();
        dataContainer->state = CreateDefaultState();
    }

private:
    std::optional<DataContainer<T>> Read() {
        auto kept = storage->template GetIfSound<DataContainer<T>>(componentName());
        if (kept && kept->state)
            PutRight(*kept->state);
        return kept;
    }
    bool IsLoaded() const override { return Data(); }
    void Put() override { storage->Put(componentName(), *dataContainer); }
    void ExpectData() override { storage->template Expect<DataContainer<T>>(componentName()); }
    std::optional<DataContainer<T>> dataContainer;
};

}

namespace Bramblewick {
using Lodestar::DataController;
}
