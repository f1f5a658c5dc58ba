#pragma once
#include "kinds/AnimalArchetype.h"
#include "kinds/BoosterType.h"
#include "tutorial/farm/FarmBlock.h"

namespace Bramblewick {
struct LevelStarter;
struct SagaInfo;
}
namespace Bramblewick::Match3 {
class AnimalBoosters;
class BoosterInventory;
class Match3LivesController;
struct PlayedLevel;
}
namespace Bramblewick::Features {
class FeatureManager;
}

// What a player can take along into a level, shown in the windows before it.
namespace Bramblewick::Tutorial {

// One use of a booster for nothing.
class StartBoosterBlock : public FarmBlock {
protected:
    StartBoosterBlock(std::string block, std::string slot, Match3::BoosterType booster, bool mustOwn)
        : key(std::move(block)), slot(std::move(slot)), booster(booster), mustOwn(mustOwn) {}

private:
    void InitImpl() override;
    void CheckTriggersImpl() override;
    std::string key, slot;
    Match3::BoosterType booster;
    bool mustOwn;  // the lesson waits until the player has one
    Dependency<Match3::BoosterInventory> inventory{this};
};

class BoosterThreeLinesBlock : public StartBoosterBlock {
public:
    BoosterThreeLinesBlock();
};
class BoosterThreeBombsBlock : public StartBoosterBlock {
public:
    BoosterThreeBombsBlock();
};
class BoosterThreeColorBombsBlock : public StartBoosterBlock {
public:
    BoosterThreeColorBombsBlock();
};

// The pig comes along into the next level.
class AnimalBoosterSelectBlock : public FarmBlock {
    void InitImpl() override;
    void CheckTriggersImpl() override;
    void AnnounceOthers();
    bool HasHelped(Farm::Info::AnimalArchetype kind) const;
    Dependency<SagaInfo> saga{this};
    Dependency<LevelStarter> levels{this};
    Dependency<Match3::Match3LivesController> lives{this};
    Dependency<Features::FeatureManager> featureManager{this};
    Dependency<Match3::PlayedLevel> match3Controller{this};
    Dependency<Match3::BoosterInventory> boosters{this};
    Dependency<Match3::AnimalBoosters> animals{this};
};

// Animals that have helped rest for a while.
class AnimalBoosterCooldownBlock : public FarmBlock {
    void InitImpl() override;
    void CheckTriggersImpl() override;
    Dependency<Match3::AnimalBoosters> animals{this};
};

}
