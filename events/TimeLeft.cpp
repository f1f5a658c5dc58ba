#include "events/TimeLeft.h"
#include "framework/core/Tools.h"
#include "framework/link/TimerManager.h"
#include "text/Strings.h"

namespace Bramblewick::Events {

std::string TimeLeft(Engine::World& world, const std::shared_ptr<const Lodestar::TimerData>& timer) {
    return timer ? Tools::GetTimeString(Strings::Of(world), timer->RemainingTimeSpan()) : "";
}

std::string TimeToEnd(Engine::World& world, const std::shared_ptr<const Lodestar::TimerData>& timer) {
    return timer && timer->Finished() ? Strings::Of(world).Get("event_closes_soon") : TimeLeft(world, timer);
}

}
