#include "services/AnalyticsIntegrator.h"
#include "content/AssetBundleManager.h"
#include "engine/base/Json.h"
#include "framework/core/Log.h"
#include "framework/core/PlayerState.h"
#include "framework/link/Version.h"
#include "services/NetworkConnection.h"
#include "services/sdk/Publisher.h"

namespace Bramblewick {

using namespace AnalyticsWords;

namespace {

// ---- which parts of the record an event calls for ----

using Parameters = AnalyticsParameters;
using Part = void (*)(AnalyticsInfo& info, const Parameters& parameters);
using Parts = std::vector<Part>;

void Location(AnalyticsInfo& info, const Parameters&) { info.location.emplace(); }
void UserStats(AnalyticsInfo& info, const Parameters&) { info.userstats.emplace(); }
void Flags(AnalyticsInfo& info, const Parameters&) { info.flags.emplace(); }
void ABTest(AnalyticsInfo& info, const Parameters&) { info.abtest.emplace(); }
void Events(AnalyticsInfo& info, const Parameters&) { info.events.emplace(); }

void Balances(AnalyticsInfo& info, const Parameters&) {
    auto& balances = info.balances.emplace();
    balances.soft.emplace();
    balances.powerup.emplace();
    balances.premium.emplace();
}

void Download(AnalyticsInfo& info, const Parameters& parameters) {
    if (auto* given = std::get_if<DownloadInfo>(&parameters))
        info.download = {given->name, given->seconds};
}

void Farm(AnalyticsInfo& info, const Parameters& parameters) {
    if (auto* given = std::get_if<FarmInfo>(&parameters))
        info.farm = {given->type, given->name, 0, given->context, given->level};
}

void FTUE(AnalyticsInfo& info, const Parameters& parameters) {
    if (auto* given = std::get_if<Common::TriggerInfo>(&parameters))
        info.ftue = {0, given->stepId, given->blockId};
}

void Transaction(AnalyticsInfo& info, const Parameters& parameters) {
    auto* given = std::get_if<ProductId>(&parameters);
    info.transaction = {given ? OptionalText(given->id) : std::nullopt, true};
}

const Parts* FindParts(const std::string& category, const std::string& action) {
    static const Parts usual{UserStats, Balances, Flags, ABTest, Events, Location};
    static const Parts farm{UserStats, Balances, Flags, ABTest, Events, Farm};
    static const Parts purchase{UserStats, Balances, Flags, ABTest, Events, Location, Transaction};
    static const Parts download{UserStats, ABTest, Download}, tutorial{ABTest, FTUE};
    static const Parts social{UserStats, ABTest, Flags}, match3{UserStats, ABTest, Location};
    struct Row {
        std::string category;
        std::vector<std::string> actions;
        const Parts* parts;
    };
    static const Row table[] = {
        {FarmCategory, {AddAction, SpendAction, UpgradeAction, UnlockAction, FinishAction, RenameAction}, &farm},
        {ProgressionCategory, {StartAction, EndAction}, &usual},
        {IAPCategory, {StartAction, EndAction}, &purchase},
        {EconomyCategory, {CollectAction, SpendAction}, &usual},
        {SessionCategory, {StartAction, EndAction}, &usual},
        {DownloadCategory, {StartAction, EndAction}, &download},
        {FTUECategory, {StartAction}, &tutorial},
        {ABTestCategory, {StartAction, EndAction, AddAction, RemoveAction}, &usual},
        {SocialCategory, {LoginAction, LogoutAction}, &social},
        {Match3Category, {SpinAction}, &match3},
    };
    for (auto& row : table)
        if (row.category == category && std::ranges::find(row.actions, action) != row.actions.end())
            return row.parts;
    return nullptr;
}

// ---- what came or went ----

void FillEconomy(
    AnalyticsEconomy& economy, AnalyticsInfo& info, const std::string& type, const Parameters& parameters) {
    if (auto* item = std::get_if<ItemInfo>(&parameters)) {
        Counts<std::int32_t> counts{{item->name, item->count}};
        if (type == SoftType)
            economy.soft = counts;
        if (type == PowerupType)
            economy.powerup = counts;
        if (type == PowerupType && item->collectAfterIAP)
            economy.collect_after_iap = {item->name, item->count};
    }
    if (auto* premium = std::get_if<AnalyticsPremium>(&parameters)) {
        economy.premium = {{}, premium->diamonds, {}};
        if (premium->coins)
            economy.soft = Counts<std::int32_t>{{"coins", *premium->coins}};
        if (premium->transactionId)
            info.transaction = {premium->transactionId, true};
    }
}

void FillLevelEnd(AnalyticsInfo& info, const LevelEndInfo& end) {
    info.closeness = end.closeness;
    info.usedBoosters = end.usedBoosters;
    info.match3 = end.progressInfo;
    if (end.rewards)
        info.reward.emplace().soft = end.rewards;
}

void DropEmpty(AnalyticsInfo& info) {
    if (info.events && info.events->empty())
        info.events.reset();
    if (info.balances && info.balances->powerup->empty())
        info.balances->powerup.reset();
}

}

void AnalyticsIntegrator::OnInjected() {
    core->onStart.Add(this, [this] {
        isInitialized = true;
        ReportContent();
    });
}

void AnalyticsIntegrator::LogEvent(const std::string& category, const std::string& type, const std::string& name,
    const std::string& action, std::int64_t value, const AnalyticsParameters& parameters) {
    if (!isInitialized || !gameReporter)
        return;
    auto* parts = FindParts(category, action);
    if (!parts)
        return Log::Warning("Nobody reads reports of {0} {1}", category, action);

    AnalyticsInfo info;
    for (auto part : *parts)
        part(info, parameters);
    if (action == SpendAction)
        FillEconomy(info.spend.emplace(), info, type, parameters);
    if (action == CollectAction)
        FillEconomy(info.collect.emplace(), info, type, parameters);
    auto* levelEnd = std::get_if<LevelEndInfo>(&parameters);
    if (type == LevelType && action == EndAction && levelEnd)
        FillLevelEnd(info, *levelEnd);
    if (category == DownloadCategory)
        info.network_reachability = NetworkConnection::IsNetworkAvailable() ? "wifi" : "mobile";

    try {
        FillOwn(info);
        sources(info);
        DropEmpty(info);
        gameReporter->LogEvent(action, value, 0, category, type, name, ToJson(info));
    } catch (const std::exception& error) {  // a report stops no game
        Log::Warning(std::string("An event can't be reported: ") + error.what());
    }
}

void AnalyticsIntegrator::FillOwn(AnalyticsInfo& info) const {
    auto& content = AssetBundleManager::Of(world());
    info.content_version = content.ContentVersion();
    info.server_version = version->ServerVersion().value_or("offline");
    if (info.abtest)
        info.abtest->ftue_optimization = content.userGroup.Value();
    if (info.location && playerState)
        info.location->type = ToText(playerState->Location());
    auto level = saga ? saga->ProceedLevel() : 1;
    if (info.location)
        info.location->level = level;
    if (info.userstats)
        info.userstats->max_game_level = level;
    if (info.ftue)
        info.ftue->seconds = std::int32_t(std::nearbyint(world().scheduler.RealNow()));
}

void AnalyticsIntegrator::LogPlacement(const std::string& placement) {
    if (!gameReporter)
        return;
    try {
        gameReporter->LogCustomPlacement(placement);
    } catch (const std::exception& error) {
        Log::Warning(std::string("A placement can't be reported: ") + error.what());
    }
}

void AnalyticsIntegrator::ReportContent() {
    auto& content = AssetBundleManager::Of(world());
    content.LoadingStarted.Add(this, [this](const std::string& path) {
        LogEvent(DownloadCategory, ContentType, "", StartAction, 0, DownloadInfo{path});
    });
    content.LoadingFailed.Add(this, [this](const std::string& path) {
        LogEvent(DownloadCategory, ContentType, FailResult, EndAction, 0, DownloadInfo{path});
    });
    content.LoadingSuccessful.Add(this, [this](const std::string& path, float seconds) {
        LogEvent(
            DownloadCategory, ContentType, CompleteResult, EndAction, 0, DownloadInfo{path, std::int32_t(seconds)});
    });
    content.userGroup.OnChange.Add(
        this, [this](const char* action) { LogEvent(ABTestCategory, "", "level_test", action, 0, {}); });
}

}
