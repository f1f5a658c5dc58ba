#include "economy/BankHandlers.h"
#include "economy/ResourceInventoryController.h"
#include "economy/UserController.h"
#include "economy/UserSettings.h"
#include "framework/persistence/TestSaves.h"
#include "services/Analytics.h"
#include "services/Rewards.h"
#include <gtest/gtest.h>

namespace Bramblewick {
namespace {

// What wallet and goods ask of rooms that aren't here.
struct Neighbours : Engine::Object,
                    Analytics,
                    AnalyticsSources,
                    IRewardProvider,
                    MigrationEvents,
                    Bank::BankWindowHandler,
                    Inventories::StartingGoods {
    std::vector<std::string> story;
    std::map<ItemType, Enroll> enrolls;
    int price = 0, stars = 4;
    Callback<bool> bankClosed;

    void LogEvent(const std::string&, const std::string& type, const std::string& name, const std::string& action,
        std::int64_t value, const AnalyticsParameters& parameters) override {
        if (auto* item = std::get_if<ItemInfo>(&parameters))
            value = item->count;
        story.push_back(type + " " + name + " " + action + " " + std::to_string(value));
    }
    void AddSource(const Object*, std::function<void(AnalyticsInfo&)>) override {}
    void AddEnroll(ItemType type, const Object*, Enroll enroll) override { enrolls[type] = std::move(enroll); }
    std::vector<RewardItem> GetNonEmptyRewards(const std::vector<RewardItem>& rewards) const override {
        return rewards;
    }
    void EnrollRewards(const std::vector<RewardItem>&, const std::string&, bool) override {}
    void EnrollReward(const RewardItem& item, const std::string& location, bool updateUI) override {
        enrolls.at(item.Type)(item, location, updateUI);
    }
    void ShowMiniBankWindow(int wanted, Callback<bool> onComplete) override {
        price = wanted;
        bankClosed = std::move(onComplete);
    }
    int StartStarsCount() const override { return stars; }
};

struct EconomyTest : testing::Test {
    Lodestar::TestFolder folder;
    Neighbours neighbours;
    std::unique_ptr<Lodestar::TestGame> game;
    UserController* wallet = nullptr;
    ResourceInventoryController* goods = nullptr;

    void Start() {
        Lodestar::Kill(game);
        game = std::make_unique<Lodestar::TestGame>(folder, std::vector<Lodestar::Module>{[](Injectables& module) {
            module.Singleton<User::UserSettingsContainer>();
            module.Singleton<UserController, UserController, Wallet>();
            module.Singleton<ResourceInventoryController>();
        }});
        game->core.Mock<Analytics>(neighbours);
        game->core.Mock<AnalyticsSources>(neighbours);
        game->core.Mock<IRewardProvider>(neighbours);
        game->core.Mock<MigrationEvents>(neighbours);
        game->core.Mock<Bank::BankWindowHandler>(neighbours);
        game->core.Mock<Inventories::StartingGoods>(neighbours);
        game->core.CreateCore();
        wallet = &game->Get<UserController>();
        goods = &game->Get<ResourceInventoryController>();
    }
    EconomyTest() { Start(); }
};

TEST_F(EconomyTest, SpendsAllButNeverMore) {
    wallet->AddCoins(100, Locations::Bank, "t1", true);
    int done = 0;
    Callback<bool> paid{wallet, [&](bool success) { done += success ? 1 : 100; }};
    EXPECT_TRUE(wallet->SpendDiamonds(100, Locations::Farm, paid, true));
    EXPECT_EQ(wallet->Diamonds(), 0);
    EXPECT_FALSE(wallet->SpendDiamonds(-5, Locations::Farm, paid, true));  // that would be a gift
    EXPECT_EQ(wallet->Diamonds(), 0);
    EXPECT_EQ(done, 101);
    EXPECT_EQ(neighbours.story, (std::vector<std::string>{"premium bank collect 100", "premium farm spend 100"}));
}

TEST_F(EconomyTest, AWishIsCarriedOutOnceAfterTheBank) {
    int done = 0, refused = 0;
    Callback<bool> paid{wallet, [&](bool success) { ++(success ? done : refused); }};
    EXPECT_FALSE(wallet->SpendDiamonds(90, Locations::Farm, paid, true));
    EXPECT_EQ(neighbours.price, 90);  // the whole price, not what is missing
    wallet->AddCoins(50, Locations::Bank, "t1", true);
    neighbours.bankClosed.Take()(true);  // a purchase, but too small: the bank comes again
    EXPECT_EQ(done + refused, 0);
    wallet->AddCoins(50, Locations::Bank, "t2", true);
    neighbours.bankClosed.Take()(true);
    EXPECT_EQ(done, 1);
    EXPECT_EQ(wallet->Diamonds(), 10);
    EXPECT_FALSE(wallet->SpendDiamonds(90, Locations::Farm, paid, true));
    neighbours.bankClosed.Take()(false);
    EXPECT_EQ(refused, 1);
    EXPECT_EQ(wallet->Diamonds(), 10);
}

TEST_F(EconomyTest, SumsStayWithinTheirRange) {
    int most = std::numeric_limits<std::int32_t>::max();
    wallet->AddCoins(most, Locations::Bank, {}, true);
    wallet->AddCoins(most, Locations::Bank, {}, true);
    EXPECT_EQ(wallet->Diamonds(), most);
    goods->Add(Wishes::Resource::Apple, most);
    goods->Add(Wishes::Resource::Apple, 5);
    EXPECT_EQ(goods->Get(Wishes::Resource::Apple), most);
}

TEST_F(EconomyTest, GoodsAreSpentOnlyWhenThereAreEnoughAndSurviveARestart) {
    using Wishes::Resource;
    EXPECT_EQ(goods->Stars(), 4);
    EXPECT_EQ(goods->Get(Resource::Apple), 0);
    EXPECT_FALSE(goods->SpendStars(5));
    EXPECT_TRUE(goods->SpendStars(4));
    neighbours.EnrollReward({ItemType::Star, 3}, "", true);
    int told = -1;
    goods->ResourceChanged(Resource::Apple).Add(wallet, [&](int count) { told = count; });
    goods->Set(Resource::Apple, 2);
    goods->Set(Resource::Apple, -5);
    EXPECT_EQ(told, -5);
    EXPECT_EQ(neighbours.story.back(), "soft farm spend 2");
    goods->Set(Resource::Comb, 1);
    goods->Set(Resource::Secateurs, 1);
    std::vector<ResourceInventoryController::ResourceItem> simple, extra;
    goods->GetResources(simple, extra);
    EXPECT_EQ(simple.size(), 2u);  // secateurs and stars
    ASSERT_EQ(extra.size(), 1u);
    EXPECT_EQ(extra[0].resource, Resource::Comb);
    wallet->AddCoins(7, "", {}, true);
    Start();
    EXPECT_EQ(goods->Stars(), 3);
    EXPECT_EQ(wallet->Diamonds(), 7);
}

TEST_F(EconomyTest, SavesOfOlderVersionsKeepWhatWasPaidFor) {
    wallet->AddCoins(7, "", {}, true);
    goods->Set(Wishes::Resource::SnowAdventureButton, 9);
    goods->Set(Wishes::Resource::Apple, 9);
    neighbours.onMigrationStart("Migration_1_0_2");
    neighbours.onMigrationComplete("Migration_1_0_2");
    for (auto* phase :
        {&neighbours.onMigrationBeforeStart, &neighbours.onMigrationStart, &neighbours.onMigrationComplete})
        (*phase)("Migration_1_4_0");
    Start();
    EXPECT_EQ(wallet->Diamonds(), 70);
    EXPECT_EQ(goods->Get(Wishes::Resource::SnowAdventureButton), 9);
    EXPECT_EQ(goods->Get(Wishes::Resource::Apple), 0);
    EXPECT_EQ(goods->Stars(), 4);
}

}
}
