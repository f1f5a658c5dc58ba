#include "framework/core/SceneObjectPool.h"
#include "engine/assets/Assets.h"
#include "framework/core/BaseBehaviour.h"
#include "framework/core/TestCore.h"
#include <gtest/gtest.h>

namespace Bramblewick {
namespace {

struct Part : BaseBehaviour, PooledObject {
    std::string told;
    void OnGetFromObjectPool() override { told += "get "; }
    void OnPutIntoObjectPool() override { told += "put "; }
    COMPONENT(Part, BaseBehaviour, PooledObject)
};

struct PoolTest : testing::Test {
    struct Files : AssetSource {
        std::string& pools;
        explicit Files(std::string& p) : pools(p) {}
        std::optional<std::string> Read(std::string_view path, std::size_t) override {
            if (path == "ObjectPoolParameters.json")
                return R"({"items":[{"sceneName":"Match", "resourcePath":"MatchPool"}]})";
            if (path == "MatchPool.json")
                return pools;
            return {};
        }
        bool Has(std::string_view path) override { return bool(Read(path, 0)); }
        std::string Describe() const override { return "test"; }
    };
    std::string pools = "{}";
    Lodestar::TestCore game{{&PoolModule, [](Injectables& m) { m.Component<Part>(); }}};
    SceneObjectPool* pool;
    std::shared_ptr<Template> chip, other;
    PoolTest() {
        game.world.AddService(std::make_unique<Assets>()).Mount(std::make_unique<Files>(pools));
        game.core.CreateCore();
        pool = &game.Get<SceneObjectPool>();
        chip = game.world.scenes.ParseTemplate(
            R"({"name":"x", "position":[1,2,3], "children":[{"name":"in", "active":false, "Part":{}}]})", "chip");
        other = game.world.scenes.ParseTemplate(R"({"name":"y", "position":[4,5,6]})", "other");
    }
};

TEST_F(PoolTest, ReturnsTheSameObjectAsItsTemplateHasIt) {
    auto* parent = game.world.scenes.Create("field");
    auto* first = pool->Get("chip", *chip, parent);
    first->SetLocalPosition({9, 9, 9});
    first->SetLocalScale(Vec3(3));
    pool->Put(*first);
    EXPECT_FALSE(first->ActiveSelf());
    EXPECT_TRUE(pool->HasInstance("chip"));
    pool->Put(*first);  // twice is once
    auto* again = pool->Get("chip", parent);
    EXPECT_EQ(again, first);
    EXPECT_NE(pool->Get("chip", parent), first);
    EXPECT_TRUE(again->ActiveSelf());
    EXPECT_EQ(again->parent(), parent);
    EXPECT_EQ(again->localPosition(), Vec3(1, 2, 3));
    EXPECT_EQ(again->localScale(), Vec3(1));
    EXPECT_EQ(again->GetComponentInChildren<Part>()->told, "get put get ");
}

TEST_F(PoolTest, ForgetsAKeyWithItsObject) {
    auto *one = pool->Get("chip", *chip, nullptr), *two = pool->Get("chip", *chip, nullptr);
    pool->Dispose(*one);
    EXPECT_THROW(pool->Get("chip"), std::runtime_error);
    pool->Put(*two);  // parked, but of the old kind
    auto* fresh = pool->Get("chip", *other, nullptr);
    EXPECT_NE(fresh, two);
    EXPECT_EQ(fresh->localPosition(), Vec3(4, 5, 6));
}

TEST_F(PoolTest, NeverHandsOutWhatWasDestroyed) {
    auto* one = pool->Get("chip", *chip, nullptr);
    pool->Put(*one);
    one->DestroyNow();
    EXPECT_FALSE(pool->HasInstance("chip"));
    EXPECT_NE(pool->Get("chip"), nullptr);
}

TEST_F(PoolTest, BrokenSettingsLeaveItEmptyAndUsable) {
    pools = R"({"objectList":[{"key":"chip", "number":3}]})";
    game.log.clear();
    game.Get<SceneObjectPooling::SceneObjectPoolParameters>().items.at(0).sceneName = game.world.scenes.ActiveScene();
    game.world.scenes.onSceneUnloaded("");
    ASSERT_EQ(game.log.size(), 1u);
    EXPECT_EQ(game.log[0], "error: MatchPool: objectList[0]: there is no member \"number\" (line 1)");
    EXPECT_NE(pool->Get("chip", *chip, nullptr), nullptr);
}

TEST_F(PoolTest, AMissingKeyIsNamed) {
    try {
        pool->Get("nothing");
        FAIL();
    } catch (const std::runtime_error& e) {
        EXPECT_STREQ(e.what(), "There are no registered objects with key \"nothing\" in object pool!");
    }
}

}
}
