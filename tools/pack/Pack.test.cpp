#include "tools/pack/Pack.h"
#include "content/ABManifest.h"
#include "content/ContentBundle.h"
#include "engine/base/Files.h"
#include "framework/persistence/TestSaves.h"
#include <future>
#include <gtest/gtest.h>

namespace Bramblewick::AssetBundles {
namespace {

TEST(Pack, RebuildsOnlyWhatHasChanged) {
    Lodestar::TestFolder folder;
    auto write = [&](const char* path, const char* text) {
        auto file = std::filesystem::path(folder.File(path));
        Engine::MakeFolder(file.parent_path().string());
        Engine::WriteFile(file.string(), text);
    };
    auto pack = [&] { return PackBundles(folder.File("bundles"), "1.2.3.4", folder.File("packed")); };
    using Names = std::vector<std::string>;
    write("bundles/farm/bundle.json", R"({"sagaLevel": 5})");
    write("bundles/farm/resources/a.txt", "a");
    write("bundles/farm_winter/bundle.json", R"({"packedToBuild": false, "userGroup": "b", "key": "farm"})");
    write("bundles/farm_winter/resources/a.txt", "snow");
    EXPECT_EQ(pack(), (Names{"farm", "farm_winter"}));
    EXPECT_EQ(pack(), Names{});
    write("bundles/farm/resources/b.txt", "b");
    EXPECT_EQ(pack(), Names{"farm"});
    std::filesystem::remove(folder.File("bundles/farm/resources/a.txt"));
    EXPECT_EQ(pack(), Names{"farm"});

    auto manifest = ABManifest::LoadFromJson(*Engine::ReadFile(folder.File("packed/manifest.json")));
    EXPECT_EQ(manifest.version, "1.2.3.4");
    ASSERT_EQ(manifest.bundles.size(), 2u);
    auto &winter = manifest.bundles[0], &farm = manifest.bundles[1];  // by the level that needs them
    EXPECT_TRUE(winter.key == "farm" && winter.userGroup == "b" && !winter.packedToBuild && winter.sagaLevel == 1);
    EXPECT_EQ(farm.fileSize, std::int64_t(std::filesystem::file_size(folder.File("packed/farm"))));
    EXPECT_EQ(farm.hashKey, Sha256::OfFile(folder.File("packed/farm")));
    EXPECT_EQ(ContentBundle::Open(folder.File("packed/farm"))->Read("resources/b.txt"), "b");

    std::filesystem::remove_all(folder.File("bundles/farm_winter"));
    pack();
    EXPECT_FALSE(std::filesystem::exists(folder.File("packed/farm_winter")));
    write("bundles/farm/bundle.json", R"({"sagalevel": 5})");
    EXPECT_THROW(pack(), std::exception);
}

TEST(Pack, WhoComesWhileAnotherPacksFindsAllDone) {
    Lodestar::TestFolder folder;
    constexpr std::size_t bundles = 20;
    for (std::size_t i = 0; i < bundles; ++i) {
        auto bundle = folder.File("bundles/" + std::to_string(i));
        Engine::MakeFolder(bundle);
        Engine::WriteFile(bundle + "/bundle.json", "{}");
        Engine::WriteFile(bundle + "/a.txt", "a");
    }
    std::vector<std::future<std::size_t>> builds;
    for (int i = 0; i < 4; ++i)
        builds.push_back(std::async(std::launch::async,
            [&] { return PackBundles(folder.File("bundles"), "1.2.3.4", folder.File("packed")).size(); }));
    std::size_t packed = 0;
    for (auto& build : builds)
        packed += build.get();
    EXPECT_EQ(packed, bundles);
}

}
}
