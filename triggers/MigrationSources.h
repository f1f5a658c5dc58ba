#pragma once

// What saves of older versions are asked for when their lessons are brought up to date. Both are read before
// any state is loaded, so whoever offers them looks into the store.
namespace Bramblewick {

struct SagaMigrationInfo {
    virtual int LoadProceedLevel() = 0;  // 1 for a new player

protected:
    ~SagaMigrationInfo() = default;
};

struct FarmMigrationInfo {  // of the player's own farm
    virtual int CountAnimalsWithoutDogs() = 0;

protected:
    ~FarmMigrationInfo() = default;
};

}
