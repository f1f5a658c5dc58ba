#pragma once
#include "engine/base/Event.h"
#include "engine/base/Reflect.h"
#include "framework/core/Names.h"

namespace Lodestar {

struct MiniEvent {  // one event of the server's schedule
    std::uint64_t id = 0;
    std::string name, skin;
    std::int32_t active = 0;
    std::uint64_t dateStart = 0, dateEnd = 0;  // seconds since 1970
    REFLECT(id, name, skin, active, dateStart, dateEnd)
};

class MiniEventsInfo {
public:
    virtual const std::optional<std::vector<MiniEvent>>& Current() const = 0;  // nothing before the first answer
    virtual const std::optional<MiniEvent>& Next() const = 0;
    virtual void UpdateEvents() = 0;
    Engine::Event<> eventsUpdated;

protected:
    ~MiniEventsInfo() = default;
};

}

namespace Bramblewick {
using Lodestar::MiniEvent;
using Lodestar::MiniEventsInfo;
}
