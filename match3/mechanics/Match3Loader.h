#pragma once
#include "engine/base/Event.h"
#include "framework/core/BaseSettingsAsset.h"
#include "framework/core/Callback.h"
#include "match3/model/LevelSettings.h"
#include <map>

namespace Bramblewick::Match3 {

// Where the levels of a place lie: DIRECTORY/PREFIX7.json, built in or in a content bundle.
class Match3LoaderSettings : public BaseSettingsAsset {
public:
    struct Data {
        std::string key, directoryPath, levelPrefix, assetBundle;
        REFLECT(key, directoryPath, levelPrefix, assetBundle)
    };
    std::vector<Data> entries;
    int defaultBundleIndex = 0;
    REFLECT(entries, defaultBundleIndex)
    const Data& Find(std::string_view key) const;  // without a key the usual one; throws when there is none
    std::string GetLevelName(int levelNumber, std::string_view key, std::string& bundleName) const;
};

// A level that was asked for.
struct Match3LevelParameters {
    int level = 1;
    bool isShowDialog = true;  // the start window first
    Callback<> onVictory;      // once, at the moment of the win
    std::string bundleKey;     // of the loader's settings; empty: the saga's
    StageHolder levelAsset;    // a ready one: nothing is looked up
};

// A started level. The same object is the same play of it: retries depend on that.
struct Match3Level {
    int levelIndex = 1;
    StageHolder settings{};
    std::vector<BoosterType> selectedBoosters{};
    std::uint64_t seed = 0;                     // of its chips; 0: another one each time
    std::string skin{};                         // of the farm or event that the player comes from
    std::map<std::string, int> usedBoosters{};  // by kind, for the reports
    bool IsDebug = false;                       // started by a developer: it costs no life, and a win pays nothing
    BoosterType SelectedAnimalBooster = BoosterType::None;
    bool IsTutorialAnimalBooster = false;
    const StageSettings* CurrentStage() const { return settings ? &settings->mainStage : nullptr; }
};

class Match3Loader {
public:
    // Throws when there is no such level; then nothing is started.
    virtual void LoadLevel(const Match3LevelParameters& parameters) = 0;
    virtual StageHolder LoadLevelAsset(int orderNumber, std::string_view bundleKey = {}) = 0;
    // Whoever starts levels listens: the level, whether to show the start window, what to run when it is won.
    Event<const std::shared_ptr<Match3Level>&, bool, const Callback<>&> onStartLevel;

protected:
    ~Match3Loader() = default;
};

}
