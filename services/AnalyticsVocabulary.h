#pragma once

// The words of the reports. They are read by others: a changed one is a new one.
namespace Bramblewick {

namespace AnalyticsWords {

using Word = const char*;

inline constexpr Word FTUECategory = "ftue";  // the first steps, as the tutorials teach them
inline constexpr Word FarmCategory = "farm";
inline constexpr Word ProgressionCategory = "progression";
inline constexpr Word IAPCategory = "iap";  // purchases for real money
inline constexpr Word EconomyCategory = "economy";
inline constexpr Word SessionCategory = "session";
inline constexpr Word DownloadCategory = "download";
inline constexpr Word ABTestCategory = "abtest";
inline constexpr Word SocialCategory = "social";
inline constexpr Word Match3Category = "match3";

inline constexpr Word AnimalType = "animal";
inline constexpr Word BuildingType = "building";
inline constexpr Word AreaType = "area";
inline constexpr Word WorldType = "world";
inline constexpr Word LevelType = "level";
inline constexpr Word PremiumType = "premium";  // diamonds
inline constexpr Word SoftType = "soft";        // the farm's goods
inline constexpr Word PowerupType = "powerup";  // boosters
inline constexpr Word ContentType = "content";
inline constexpr Word ConnectType = "connect";
inline constexpr Word WheelType = "wheel";

inline constexpr Word AddAction = "add";
inline constexpr Word RemoveAction = "remove";
inline constexpr Word SpendAction = "spend";
inline constexpr Word UpgradeAction = "upgrade";
inline constexpr Word RenameAction = "rename";
inline constexpr Word UnlockAction = "unlock";
inline constexpr Word FinishAction = "finish";
inline constexpr Word StartAction = "start";
inline constexpr Word EndAction = "end";
inline constexpr Word CollectAction = "collect";
inline constexpr Word LoginAction = "login";
inline constexpr Word LogoutAction = "logout";
inline constexpr Word SpinAction = "spin";

inline constexpr Word CompleteResult = "complete";
inline constexpr Word FailResult = "fail";
inline constexpr Word AbandonResult = "abandon";

}

// Where the player got or spent something.
namespace Locations {

inline constexpr const char* Bank = "bank";
inline constexpr const char* Shop = "shop";
inline constexpr const char* Farm = "farm";
inline constexpr const char* Match3Level = "match3";
inline constexpr const char* DailyBonus = "dailybonus";
inline constexpr const char* DailyQuest = "dailyquest";
inline constexpr const char* LevelUp = "levelup";
inline constexpr const char* PayMoney = "paymoney";
inline constexpr const char* WheelFortune = "wheelfortune";
inline constexpr const char* RewardBox = "rewardbox";
inline constexpr const char* BoosterShop = "boostershop";
inline constexpr const char* MainMenu = "mainmenu";
inline constexpr const char* PiggyBank = "piggybank";
inline constexpr const char* Billboard = "billboard";
inline constexpr const char* Cheats = "cheats";
inline constexpr const char* AdventureEvent = "adventureevent";

}

// Moments at which the publisher may show something of its own.
namespace Placements {

inline constexpr const char* BankEnter = "bank_enter";
inline constexpr const char* BankClose = "bank_close";
inline constexpr const char* DailyBonus = "daily_bonus";
inline constexpr const char* GameLaunched = "game_launched";
inline constexpr const char* GameMenuLoaded = "game_menu_loaded";
inline constexpr const char* GameResumed = "game_resumed";
inline constexpr const char* LevelFail = "level_fail";        // out of moves, before the offer to play on
inline constexpr const char* LevelQuit = "level_quit";        // left with moves to spare
inline constexpr const char* LevelSuccess = "level_success";  // back on the farm after a win
inline constexpr const char* LivesZero = "lives_zero";
inline constexpr const char* MapOpen = "map_open";  // a farm has loaded
inline constexpr const char* OptionsOpen = "options_open";
inline constexpr const char* FarmUnlock = "farm_unlock";
inline constexpr const char* BoostersMenuOpen = "boosts_menu_open";
inline constexpr const char* BoostersMenuClosed = "boosts_menu_closed";
inline constexpr const char* BoostersPurchased = "boost_purchased";
inline constexpr const char* TutorialComplete = "tutorial_complete";

}

}
