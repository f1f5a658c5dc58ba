#include "farm/world/AccessoryController.h"

namespace Bramblewick::Farm {

static constexpr const char* storageKey = "accessory_pool";

void AccessoryController::OnInjected() {
    core->onStart.Add(this, [this] { Reset(); });
    migrationEvents->onMigrationBeforeStart.Add(this, [this](const std::string&) { Reset(); });
}

void AccessoryController::Reset() { accessoryPool = storage->GetIfSound<Pool>(storageKey).value_or(Pool{}); }

void AccessoryController::SetAccessoryListForAnimal(
    Info::AnimalArchetype kind, const std::vector<std::string>& accessories) {
    if (accessories.empty() || accessoryPool.contains(kind))
        return;
    auto left = accessories;
    auto& slots = accessoryPool[kind];
    for (auto key : {AccessoryKeys::A, AccessoryKeys::B, AccessoryKeys::C, AccessoryKeys::D, AccessoryKeys::E}) {
        if (left.empty())
            break;
        auto next = left.begin() + core->world().random.Range(0, int(left.size()));
        slots[key] = *next;
        left.erase(next);
    }
    storage->Put(storageKey, accessoryPool);
}

std::vector<std::string> AccessoryController::GetAccessoriesByType(
    Info::AnimalArchetype kind, const std::vector<AccessoryKeys>& slots) const {
    std::vector<std::string> keys;
    if (auto own = accessoryPool.find(kind); own != accessoryPool.end())
        for (auto slot : slots)
            if (auto found = own->second.find(slot); found != own->second.end())
                keys.push_back(found->second);
    return keys;
}

}
