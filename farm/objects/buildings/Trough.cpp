#include "farm/objects/buildings/Trough.h"

namespace Bramblewick::Farm::MapObjects::Buildings {

static constexpr int usual = 2;  // portions

void Trough::Throw() {
    if (feeder->FoodCount < room)
        feeder->ShootFood(*world().scenes.FindTemplate(food), {});
}

Engine::Routine Trough::Fill() {
    co_await Engine::NextFrame{};  // the feeder begins empty
    for (int i = 0; i < usual; ++i)
        feeder->AddFood();
    while (true) {
        co_await Engine::Seconds{patience};
        if (feeder->FoodCount < usual)
            Throw();
    }
}

}
