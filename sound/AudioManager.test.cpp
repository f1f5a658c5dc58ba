#include "sound/AudioManager.h"
#include "engine/base/Files.h"
#include "framework/persistence/DeviceSettings.h"
#include "start/TestContent.h"
#include <gtest/gtest.h>

namespace Bramblewick {
namespace {

using Engine::AudioSource;

struct AudioManagerTest : testing::Test {
    TestContent game;
    AudioManager* audio = nullptr;
    AudioManagerTest() {
        game.core.CreateCore();
        audio = &game.Get<AudioManager>();
    }
    std::vector<AudioSource*> Sources() {
        return game.world.scenes.Find("/[AUDIO]")->GetComponentsInChildren<AudioSource>();
    }
    std::vector<std::string> Playing() {
        std::vector<std::string> names;
        for (auto* source : Sources())
            if (source->IsPlaying())
                names.push_back(source->clip->name.substr(source->clip->name.find('/') + 1));
        std::ranges::sort(names);
        return names;
    }
    AudioSource* Heard() {
        for (auto* source : Sources())
            if (source->IsPlaying() && source->Volume() > 0)
                return source;
        return nullptr;
    }
    using Names = std::vector<std::string>;
};

TEST_F(AudioManagerTest, CopiesEndWithTheirClipAndSingleLeavesTheNewOne) {
    for (int i = 0; i < 3; ++i)
        audio->PlaySound("click_small");
    EXPECT_EQ(Playing().size(), 3u);
    game.Run(0.05);
    audio->PlaySound("click_small", true);
    EXPECT_EQ(Playing(), Names{"click_small"});
    EXPECT_LT(audio->GetMinSoundTime("click_small").value_or(9), 0.01f);
    game.Run(1);
    EXPECT_EQ(Sources().size(), 3u);  // those of music and of the loop
    EXPECT_FALSE(audio->GetMinSoundTime("click_small"));
}

TEST_F(AudioManagerTest, ABurstOfOneSoundIsHardlyLouderThanOne) {
    float volume = 0;
    for (int i = 0; i < 30; ++i)
        audio->PlaySound("click_small");
    for (auto* source : Sources())
        if (source->IsPlaying())
            volume += source->Volume();
    EXPECT_LE(volume, 1.5f);
    game.Run(0.25);
    audio->PlaySound("click_small");
    EXPECT_EQ(Sources().back()->Volume(), 1);
}

TEST_F(AudioManagerTest, ButtonsOfAPausedLevelStayAsLoud) {
    game.world.scheduler.SetTimeScale(0);
    for (int i = 0; i < 5; ++i) {
        audio->PlaySound("click_small");
        EXPECT_EQ(Sources().back()->Volume(), 1);
        game.Run(1);
    }
}

TEST_F(AudioManagerTest, StopsAndChangesTheOwnersCopyOnly) {
    auto* cow = game.world.scenes.Create("Cow");
    auto* pig = game.world.scenes.Create("Pig");
    audio->PlaySound("buy", false, cow);
    audio->PlaySound("buy", false, pig);
    audio->ChangeSoundVolume("buy", 0.25f, pig);
    EXPECT_EQ(std::ranges::count_if(Sources(), [](auto* s) { return s->Volume() == 0.25f; }), 1);
    audio->StopSound("buy", cow);
    auto left = Sources();
    EXPECT_EQ(Playing(), Names{"buy"});
    EXPECT_TRUE(std::ranges::any_of(left, [](auto* s) { return s->IsPlaying() && s->Volume() == 0.25f; }));
    audio->StopSound("buy", cow);
    EXPECT_TRUE(game.Logged("Can't find an AudioPair with Object Cow"));
    audio->PlaySound("buy");
    audio->StopSound("buy");
    EXPECT_EQ(Playing(), Names{});
}

TEST_F(AudioManagerTest, SwitchesAreSavedAtOnceAndSilence) {
    auto stored = [&] { return DeviceSettings::Of(game.world).Get<Engine::JsonText>("audio")->text; };
    EXPECT_EQ(stored(), R"({"musicEnabled":true,"soundsEnabled":true})");
    audio->SetSoundsEnabled(false);
    EXPECT_EQ(stored(), R"({"musicEnabled":true,"soundsEnabled":false})");
    auto lines = game.log.size();
    audio->PlaySound("click_small");
    audio->PlaySound("no such sound");
    audio->PlayRandomSound("");
    audio->PlayLoopedSound("wind");
    EXPECT_EQ(Playing(), Names{});
    EXPECT_EQ(game.log.size(), lines);
    audio->SetSoundsEnabled(true);
    audio->PlaySound("no such sound");
    EXPECT_TRUE(game.Logged("Sound with key \"no such sound\" was not found, ignoring."));
}

TEST_F(AudioManagerTest, MusicGoesOnInTurnsAndCutsOverAtOnce) {
    audio->PlayMusic("no such music");
    game.Run(1.5);
    EXPECT_EQ(Playing(), Names{});
    audio->PlayMusic("game_start_theme");
    game.Run(0.05);
    EXPECT_EQ(Playing(), Names{"game_start_theme"});
    auto* first = Heard();
    float length = first->clip->length;
    game.Run(length + 0.1);  // it begins again on the other source
    auto* second = Heard();
    EXPECT_NE(first, second);
    EXPECT_EQ(second->Volume(), 1);
    EXPECT_LT(second->Time(), 0.2f);

    audio->PlayMusicOnce("game_start_theme");
    game.Run(0.05);
    EXPECT_EQ(second->Volume(), 0);
    EXPECT_EQ(first->Volume(), 1);
    game.Run(length + 2);
    EXPECT_EQ(Playing(), Names{});
}

TEST_F(AudioManagerTest, MusicThatBeganInSilenceIsHeardFromItsBeginningOnceSwitchedOn) {
    audio->SetMusicEnabled(false);
    audio->PlayMusic("game_start_theme");
    game.Run(5);
    EXPECT_EQ(Playing(), Names{});
    audio->SetMusicEnabled(true);
    game.Run(0.05);
    EXPECT_EQ(Playing(), Names{"game_start_theme"});
}

TEST_F(AudioManagerTest, EachSceneBringsItsOwnClipsAndKeepsTheCommonOnes) {
    auto folder = testing::TempDir() + "bramblewick_scenes";
    for (auto* name : {"Match", "Farm", "Quiet"}) {
        Engine::MakeFolder(folder + "/scenes");
        Engine::WriteFile(folder + "/scenes/" + name + ".json", R"({"objects":[]})");
    }
    game.world.scenes.folders = {folder};
    auto load = [&](const char* name) {
        ASSERT_TRUE(game.world.scenes.Load(name));
        game.Run(0.05);
    };

    EXPECT_TRUE(audio->GetPrefixClipKeys("chip_remove").empty());
    load("Match");
    EXPECT_EQ(audio->GetPrefixClipKeys("chip_remove").size(), 30u);
    audio->PlayPrefixSoundClampedBy("chip_remove", 3);
    EXPECT_EQ(Playing(), Names{"chip_remove_4"});
    audio->PlayPrefixSoundClampedBy("chip_remove", 30);
    audio->PlayRandomSound("coin_create");
    EXPECT_EQ(Playing().size(), 2u);
    load("Quiet");  // no container: all stays
    EXPECT_EQ(audio->GetPrefixClipKeys("chip_remove").size(), 30u);
    load("Farm");
    EXPECT_TRUE(audio->GetPrefixClipKeys("chip_remove").empty());
    EXPECT_EQ(audio->GetPrefixClipKeys("click_small").size(), 1u);
    EXPECT_FALSE(audio->GetPrefixClipKeys("farm_animal_cow").empty());
}

}
}
