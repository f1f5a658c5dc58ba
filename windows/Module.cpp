#include "framework/core/Injectables.h"
#include "windows/ContentLoadingWindow.h"
#include "windows/MessageWindows.h"
#include "windows/RewardWindow.h"
#include "windows/ServiceMessages.h"
#include "windows/WaitingWindow.h"

namespace Bramblewick {

void WindowsModule(Injectables& module) {
    module.Singleton<ServiceMessages>();
    module.Component<ContentLoadingWindow, NewVersionAvailableWindow, NotEnoughResourceWindow, RewardWindow>();
    module.Component<WaitingWindow>();
}

}
