#include "farm/objects/buildings/BuildingHammerView.h"

namespace Bramblewick::Farm::MapObjects::Buildings {

void BuildingHammerView::Show(Callback<> onComplete) {
    auto* animator = GetComponent<Engine::Animator>();
    auto* reporter = GetComponent<StateReporterEventNotifier>();
    if (!animator || !reporter)
        return onComplete();
    reporter->OnStateFinish.Add(this, [this, onComplete](int state) mutable {
        if (state != Engine::NameHash(stateName))
            return;
        onComplete.Take()();
        object().Destroy();
    });
    animator->Play(stateName);
}

}
