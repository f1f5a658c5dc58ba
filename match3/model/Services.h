#pragma once
#include "engine/base/Event.h"
#include "kinds/BoosterType.h"
#include "kinds/TriggerVocabulary.h"
#include "match3/model/GameState.h"

// What a running level tells the rooms around it. All of it may be left unanswered: a level plays without HUD, sound,
// input and dogs. The program gives it the real ones.
namespace Bramblewick::Match3 {

using Triggers::TriggerEvents;
class Match3GameController;

class Match3UIController {  // the HUD of a level
public:
    virtual void MovesUpdate(int /*moves*/, bool /*notifyDanger*/) {}
    virtual void SetLevel(int /*number*/) {}
    virtual void SetBoosters() {}
    virtual void SetInteractable(bool) {}
    virtual void SetGoals(const std::vector<LevelGoal>&, bool /*showStartPanel*/) {}
    virtual void UpdateTargets(int /*spot*/, int /*delta*/) {}
    virtual bool SetStoreroomBoosters() { return false; }  // true when something is shown
    virtual bool SetPassiveBoosters() { return false; }
    virtual void ShowShufflePhrase() {}
    virtual void ShowAnimalBoosterPhrase() {}
    virtual void HighlightBooster(BoosterType) {}
    virtual void HideBoosterHints() {}
    virtual void ApplyBooster() {}
    virtual void ShowSkipPanel(std::function<void()> /*onClick*/) {}
    virtual void CloseSkipPanel() {}
    virtual void ShowCoinsPanel() {}
    virtual void SetCoins(int /*coins*/) {}  // the number that UpdateCoins adds to
    // No success: an alarm clock has rung.
    virtual void ShowEndingPanel(bool /*success*/, std::function<void()> onComplete) { onComplete(); }
    virtual void ShowPiggyBankPanel(std::function<void()> onComplete, int /*extraCoins*/) { onComplete(); }
    virtual void UpdateCoins(int /*coins*/) {}
    Engine::Event<> OnUIClick;  // the player has turned from the board to the HUD
protected:
    ~Match3UIController() = default;
};

class Match3InputController {
public:
    virtual void SetAllowedInput(bool) {}
    virtual void DropSelection(Point) {}  // when it is the selected one
    virtual void DropSelection() {}
    virtual void LockInput(bool locked) { forcelyLocked = locked; }  // overrides what is allowed
    bool ForcelyLocked() const { return forcelyLocked; }

protected:
    ~Match3InputController() = default;
    bool forcelyLocked = false;
};

class LevelSounds {  // by key, as the audio room knows them
public:
    virtual void PlaySound(const char* /*key*/, bool /*single*/ = false) {}
    virtual void PlayRandomSound(const char* /*prefix*/) {}
    virtual void PlayPrefixSoundClampedBy(const char* /*prefix*/, int /*index*/) {}
    virtual void PlayMusic(const char* /*key*/) {}
    virtual void PlayMusicOnce(const char* /*key*/) {}

protected:
    ~LevelSounds() = default;
};

class Match3Dogs {  // the dogs below the field
public:
    virtual void OnSwap() {}
    virtual void Happy() {}
    virtual bool CouldSetFree() { return false; }
    virtual bool WaitingForFree() { return false; }
    virtual void WaitForNextFree() {}
    virtual void SetFree() {}
    virtual Engine::Vec3 Position() { return {0, 0, 0}; }
    virtual void OnBonusActivated() {}
    virtual void OnPassiveBoosterUsed() {}
    virtual void OnActiveBoosterUsed() {}
    virtual void OnWin() {}
    virtual void OnClock() {}     // has rung: the level is lost
    virtual void OnContinue() {}  // more moves were bought

protected:
    ~Match3Dogs() = default;
};

class LevelListener {  // the meta game: triggers, reports, what follows a level
public:
    virtual void Begin(Match3GameController&) {}  // which level it is: the first call, before its start events
    virtual void NotifyEventHappened(TriggerEvents) {}
    virtual void OnLevelStarted() {}  // the first move
    virtual void OnMatchLoaded() {}
    virtual bool HaveTutorialsInProgress() { return false; }
    virtual int RewardCoins() { return 0; }                // for winning this level
    virtual bool VictoryWindowFollows() { return false; }  // which praises the player: the board's own end is short
protected:
    ~LevelListener() = default;
};

class LevelBoosters {  // boosters and the abilities of animals
public:
    virtual void Begin(Match3GameController&) {}        // which level it is: the first call, before its start events
    virtual int ApplyAutoApplyBoosters() { return 0; }  // how many have been put on the board
    virtual int ApplyPassiveBoosters() { return 0; }
    virtual float ApplyAnimalAbilityOnStart() { return 0; }  // seconds until the player may begin
    virtual void OnRetry() {}                                // the start, for a hint after a lost attempt
    virtual void SearchPrompt() {}                           // the board is at rest: which booster would help?
    virtual void NotifySwap() {}
    virtual void OnFieldIdle() {}

protected:
    ~LevelBoosters() = default;
};

class FieldPictures;  // match3/model/FieldPictures.h

struct LevelServices {  // nobody there: the one that does nothing answers
    Match3UIController* ui = nullptr;
    Match3InputController* input = nullptr;
    LevelSounds* sounds = nullptr;
    Match3Dogs* dogs = nullptr;
    LevelListener* listener = nullptr;
    LevelBoosters* boosters = nullptr;
    FieldPictures* pictures = nullptr;
};

}
