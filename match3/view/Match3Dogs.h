#pragma once
#include "framework/core/BaseBehaviour.h"
#include "framework/core/BaseSettingsAsset.h"
#include "framework/core/Offered.h"
#include "framework/core/Reference.h"
#include "match3/model/Point.h"
#include "match3/model/Services.h"

namespace Bramblewick::Audio {
class AudioManager;
}
namespace Bramblewick::Match3 {
class Field;
class GameState;
}

namespace Bramblewick::Match3::View {

class FieldGrid;

// assets/resources/GameDesign/Match3DogsSettings.json; the states are those of animators/match3/dog.json
class Match3DogsSettings : public BaseSettingsAsset {
public:
    float GoalProgressFearThreshold = 0.5f;  // a goal at or below it is behind
    int DefaultState = 0, FearState = 1, FreeState = 2, BoosterState = 3, FinalCascadeState = 4;
    int FreedomLevels = 4;  // steps to free the small one on the first level
    REFLECT(
        GoalProgressFearThreshold, DefaultState, FearState, FreeState, BoosterState, FinalCascadeState, FreedomLevels)
};

// The two friends beside the board: they cheer, worry and win along. On the first level the small one is caught in
// roots.
class Match3DogsBehaviour : public BaseBehaviour, public Match3Dogs {
public:
    struct Occasion {
        int number = 1;        // of the level: each has other friends
        bool isFirst = false;  // of the saga
        int dangerMoves = 0;   // from here on they worry
        bool hasLake = false;  // below the board
    };
    // Each takes its place on a ledge of the board, or beside it; without room it stays at home.
    void Begin(const Match3::Field& field, const GameState& state, const FieldGrid& grid, const Occasion& level);
    void Finish() {
        state = nullptr;
        field = nullptr;
    }
    void OnScreenClicked(Point cell);  // of the field's grid, also beyond its edges

    void OnTap();
    void OnSwap() override;
    void Happy() override;
    void OnBonusActivated() override { Happy(); }
    void OnContinue() override;
    void OnActiveBoosterSelected();
    void OnActiveBoosterCancelled();
    void OnActiveBoosterUsed() override;
    void OnPassiveBoosterUsed() override { OnActiveBoosterUsed(); }
    void OnWin() override;

    bool CouldSetFree() override { return occasion.isFirst && freeLevel < settings->FreedomLevels; }
    bool WaitingForFree() override { return waiting; }
    void WaitForNextFree() override { waiting = true; }
    void SetFree() override;
    Vec3 Position() override { return smallDog->WorldPosition(); }

    // Other ones in each level.
    std::vector<std::string> friends{"dog", "chick2", "cat", "rabbit", "pig", "sheep", "duck", "goat"};
    Link<SceneObject> bigDog{this}, smallDog{this}, firstLevelRoots{this};
    COMPONENT(Match3DogsBehaviour, BaseBehaviour, Match3Dogs)
    REFLECT(friends, bigDog, smallDog, firstLevelRoots)
protected:
    void OnStart() override;

private:
    void PlaceBoth();
    void Place(SceneObject& dog, float side, Vec2 size);
    void Dress(SceneObject& dog, const std::string& name);
    void Fire(const char* trigger);
    void SetState(int value);
    void ShowState();
    void TryToSetState(int value) {
        if (value != currentState)
            SetState(value);
    }
    int StateFromMoves() const;
    Reference<Match3DogsSettings> settings{this};
    Offered<Audio::AudioManager> audio{this};
    const GameState* state = nullptr;
    const Match3::Field* field = nullptr;
    const FieldGrid* grid = nullptr;
    Occasion occasion;
    int currentState = 0, previousState = 0, freeLevel = 0;
    bool waiting = false;
};

}
