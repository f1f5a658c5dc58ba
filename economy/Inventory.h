#pragma once
#include "framework/core/Core.h"
#include "framework/persistence/DataController.h"
#include "services/Analytics.h"

namespace Bramblewick::Inventories {

template <class K> struct InventoryState {
    std::map<K, std::int32_t> items;  // what is absent is held 0 times
    REFLECT(items)
};

// Countable things by kind. Counts never fall below 0, and each change is saved and reported.
template <class K> class InventoryController : public DataController<InventoryState<K>> {
public:
    Event<K, int, int> OnChanged;  // kind, old count, new count

    int Get(K key) const {
        auto* state = this->Data();
        if (!state)
            return 0;
        auto found = state->items.find(key);
        return found == state->items.end() ? 0 : found->second;
    }
    virtual void Set(K key, std::int64_t value) {
        auto& items = this->Data()->items;
        bool known = items.contains(key);
        int old = Get(key);
        int now = int(std::clamp<std::int64_t>(value, 0, std::numeric_limits<std::int32_t>::max()));
        items[key] = now;
        using namespace AnalyticsWords;
        analytics->LogEvent(EconomyCategory, SoftType, Locations::Farm,
            known && now < old ? SpendAction : CollectAction, 1, ItemInfo{Engine::ToText(key), std::abs(now - old)});
        this->Save();
        OnChanged(key, old, now);
    }
    std::map<K, std::int32_t> GetAll() const {
        return this->Data() ? this->Data()->items : std::map<K, std::int32_t>{};
    }

protected:
    void PutRight(InventoryState<K>& state) override {
        for (auto& [key, count] : state.items)
            count = std::max(count, 0);
    }
    Dependency<Analytics> analytics{this};
};

}
