#pragma once
#include "engine/base/Files.h"
#include "match3/mechanics/Match3Loader.h"

namespace Bramblewick::Events {

// For tests: each level of the adventure is the saga's first.
struct Levels : Match3::Match3Loader {
    std::string bundleKey;
    Match3::StageHolder LoadLevelAsset(int, std::string_view) override {
        auto file = "assets/resources/levels/level1.json";
        return Match3::LevelSettings::Read(Engine::ReadFile(file).value(), file);
    }
    void LoadLevel(const Match3::Match3LevelParameters& p) override {
        bundleKey = p.bundleKey;
        auto level = std::make_shared<Match3::Match3Level>();
        level->levelIndex = p.level;
        level->settings = LoadLevelAsset(1, {});
        onStartLevel(level, false, p.onVictory);
    }
};

}
