#include "framework/core/Offered.h"
#include "framework/core/Core.h"

namespace Lodestar {

void* FindOffered(const Engine::Object& asker, Engine::Key type, std::string_view name) {
    auto* core = asker.world().FindService<Core>();
    if (!core || !core->IsCreated())
        return nullptr;
    auto& container = core->DiContainer();
    return container.Has(type, name) ? container.Resolve(type, name) : nullptr;
}

}
