#pragma once
#include "framework/core/SceneLoader.h"

namespace Bramblewick {

enum class PlayerLocation : std::int32_t { Nowhere, Farm, AdventureEvent };  // nowhere: before the first of both
ENUM(PlayerLocation, Farm, AdventureEvent)

// Where the player is at home now: a level played in between doesn't change it.
struct PlayerState {
    virtual PlayerLocation Location() const = 0;
    virtual PlayerLocation LastLocation() const = 0;  // the other one, before this
    virtual std::string GetSkin() const = 0;          // of the location: the name of its look
    virtual void SetFarmSkin(std::string value) = 0;
    virtual void SetAdventureEventSkin(std::string value) = 0;
    bool InFarm() const { return Location() == PlayerLocation::Farm; }
    bool InEvent() const { return Location() == PlayerLocation::AdventureEvent; }
};

// Brings the player to the scene of one location; offered under the names "MyFarm" and "AdventureEvent".
struct SceneTransferProvider {
    virtual void Transfer() = 0;
};

struct SceneTransfer {
    virtual void GoToPlayerLocation() = 0;
    virtual void GoToLastPlayerLocation() = 0;
};

class PlayerStateImplementation : public Object, public PlayerState {
public:
    PlayerLocation Location() const override { return location; }
    PlayerLocation LastLocation() const override { return lastLocation; }
    std::string GetSkin() const override { return InFarm() ? farmSkin : InEvent() ? adventureEventSkin : ""; }
    void SetFarmSkin(std::string value) override { farmSkin = std::move(value); }
    void SetAdventureEventSkin(std::string value) override { adventureEventSkin = std::move(value); }
    void OnInjected() override;

private:
    Dependency<SceneLoader> sceneLoader{this};
    Offered<SceneLoading::Triggers> triggers{this};
    PlayerLocation location{}, lastLocation{};
    std::string farmSkin, adventureEventSkin;
};

class SceneTransferImplementation : public Object, public SceneTransfer {
public:
    void GoToPlayerLocation() override { GoTo(playerState->Location()); }
    void GoToLastPlayerLocation() override { GoTo(playerState->LastLocation()); }

private:
    void GoTo(PlayerLocation location);
    Dependency<PlayerState> playerState{this};
    Dependency<Core> core{this};
};

void ScenesModule(Injectables& module);  // loader, player state, transfers, and what animators' data may name

}
