/*
 * Adds three cheat pages, for notifications, the social account and story events. The notification
 * page is itself a notification source: it registers with the service, collects test entries from
 * its buttons and gives them up when asked for them. The social page calls the controller directly
 * or runs a command by name, while the narrative page registers the command that its own button
 * then runs.
 */
#include "cheats/CheaterModule.h"
#include "cheats/Module.h"
#include "economy/SocialController.h"
#include "engine/console/Console.h"
#include "farm/world/NarrativeEvent.h"
#include "framework/core/Offered.h"
#include "services/GameBehaviourController.h"
#include "services/Notifications.h"

// What the game has from outside, and what it tells.
namespace Bramblewick::Cheater {

class NotificationCheaterModule : public CheaterModule, public NotificationInfoService {
    std::string Name() const override { return "Notifications"; }
    void Activate() override {
        service->RegisterService(*this, "NotificationCheaterModule");
        Cheats = {
            {"Add 3s notification", [this] { Add(3); }},
            {"Add 10s notification", [this] { Add(10); }},
            {"- - - - - - - "},
            {"Show all after minimize", [this] { cheats->OverrideTime = 1; }},
            {"Show all normally", [this] { cheats->OverrideTime.reset(); }},
        };
    }
    void Add(int seconds) {
        // Add(3) queues "Test Name 3s" with the text "Test Text 3s" and 3 seconds. Pressing twice
        // queues two entries of the same name.
        auto name = std::to_string(seconds) + "s";
        notifications.push_back({"Test Name " + name, seconds, "Test Text " + name});
    }
    // Taking the list also empties it, so each test entry is handed over once; a second call
    // without a new Add returns nothing.
    std::vector<NotificationInfo> GetNotificationsInfo() override { return std::exchange(notifications, {}); }
    void HandleNotification(const std::string&) override {}
    std::vector<NotificationInfo> notifications;  // for the next pause
    Dependency<RegisterNotificationService> service{this};
    Dependency<NotificationCheatService> cheats{this};
};

class SocialCheaterModule : public CheaterModule {
    std::string Name() const override { return "Social"; }
    void Activate() override {
        Cheats = {
            {"Login", [this] { Run("SignIn"); }},
            {"Logout", [this] { Run("SignOut"); }},
            {"Share Link", [this] { social->ShareLink(Social::ShareEvent::LevelComplete, {}); }},
            {"TryReplaceLocalUserIdWhenProfileExist",
                [this] { social->TryReplaceLocalUserId(settings->replacingUserId); }},
            {"Restart", [this] { GameBehaviourController::Restart(world(), false); }},
        };
    }
    Dependency<SocialController> social{this};
    Dependency<CheaterSettings> settings{this};
};

class NarrativeCheaterModule : public CheaterModule {
    std::string Name() const override { return "Narrative"; }
    void Activate() override {
        // The command is registered before the row that runs it exists. The name here and the one
        // given to Run must stay the same, or the button finds no such command.
        Engine::Console::Of(*this).Add(
            this, "ShowBlock", "What is said when the orange pig has grown", [this] { ShowBlock(); });
        Cheats = {{"Show block", [this] { Run("ShowBlock"); }}};
    }
    void ShowBlock() {
        using Narrative::AnimalAction, Farm::Info::AnimalType;
        // The preview is handled before the event itself, and both need the same action and animal
        // to belong together.
        narrative->HandlePreviewAnimalEvent(AnimalAction::Upgrade_1, AnimalType::Pig_Orange);
        narrative->HandleAnimalEvent(AnimalAction::Upgrade_1, AnimalType::Pig_Orange);
    }
    Dependency<Narrative::NarrativeEvent> narrative{this};
};

void ServiceCheats(Injectables& module) {
    module.Record<NotificationCheaterModule, CheaterModule>();
    module.Record<SocialCheaterModule, CheaterModule>();
    module.Record<NarrativeCheaterModule, CheaterModule>();
}

}
