#include "framework/core/Injectables.h"
#include "windows/ConflictStorageWindow.h"
#include "windows/ContentLoadingStandaloneWindow.h"
#include "windows/ContentLoadingWindow.h"
#include "windows/CreditsWindow.h"
#include "windows/FriendFarmPanel.h"
#include "windows/FriendWindows.h"
#include "windows/MessageWindows.h"
#include "windows/NameSelectionDialog.h"
#include "windows/OptionsWindow.h"
#include "windows/ProfileWindows.h"
#include "windows/RewardWindow.h"
#include "windows/ServiceMessages.h"
#include "windows/WaitingWindow.h"

namespace Bramblewick {

void WindowsModule(Injectables& module) {
    module.Singleton<ServiceMessages>();
    module.Component<NewVersionAvailableWindow, NotEnoughResourceWindow, WaitingWindow, RewardWindow>();
    module.Component<ContentLoadingWindow, ContentLoadingStandaloneWindow>();
    module.Component<OptionsWindow, OptionsLanguageButton, SettingsButton, CreditsWindow, CreditsDogsBehaviour>();
    module.Component<ProfileWindow, UserProfileDialog, AvatarListDialog, NameSelectionDialog, StarsSubPanel>();
    module.Component<ConflictStorageWindow, ConnectFacebookRewardWindow>();
    module.Component<HelpRequestFriendList, SelectFriendWindow, UI::FriendFarmPanel>();
}

}
