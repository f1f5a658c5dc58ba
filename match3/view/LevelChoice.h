#pragma once
#include "economy/LevelStarter.h"
#include "framework/core/SceneLoader.h"
#include <cstdint>
#include <string>

namespace Bramblewick::Match3 {
struct LevelSettings;
class Match3GameDesign;
}

namespace Bramblewick::Match3::View {

struct LevelStart {
    int level = 1;                                    // from 1
    std::uint64_t seed = 0;                           // 0: another one each time
    std::string skin{};                               // of the farm or event that the player comes from
    std::shared_ptr<const LevelSettings> settings{};  // instead of the level's file
};

// What is played once the scene "Match" has loaded. Whoever starts a level sets it first.
class LevelChoice : public Object, public LevelStarter {
public:
    LevelStart next;
    int MaxProceedLevel() const override;
    void ChooseLevel(int number) override { next = {.level = number}; }
    void StartSagaLevel(int, bool, Callback<>) override { scenes->LoadMatch(); }

private:
    Dependency<Match3GameDesign> design{this};
    Dependency<SceneLoading::SceneLoader> scenes{this};
};

}
