#include "match3/mechanics/Match3GameController.h"
#include "match3/model/ChipGenerator.h"

namespace Bramblewick::Match3 {

// ---- The level ----

Match3GameController::Match3GameController(StageHolder h, const Match3Assets& assets, Engine::Random& random, Options o)
    : holder(std::move(h)), options(std::move(o)), level(holder->mainStage, assets, random, options.services),
      field(level), finalCascade(level,
                        options.firstLevel      ? FinalCascade::Kind::FirstLevel
                            : options.hardLevel ? FinalCascade::Kind::HardLevel
                                                : FinalCascade::Kind::Default),
      stepsPerTick(std::max(1, Timeline::stepsPerSecond / std::max(1, assets.settings.defaultTickCount))),
      untilTick(stepsPerTick) {
    level.controller = this;
    field.generator.Process();
    level.view.Initialize(level.field, options.services.pictures);
    level.view.SetShowingGravityState(level.field.ShowGravity);
    level.ui.MovesUpdate(level.state.Moves(), true);
    level.ui.SetInteractable(false);
    level.ui.SetLevel(options.levelIndex);
    level.state.onLevelStarted.Add(this, [this] { level.listener.OnLevelStarted(); });
    OnMatchStarted.Add(this, [this] {
        if (!std::exchange(gameStarted, true)) {
            level.ui.SetInteractable(true);
            level.Touch();
        }
    });
    NextIdleTick.Add(this, [this] { level.sounds.PlayMusic("match3_theme"); });
}
Match3GameController::~Match3GameController() = default;

// ---- The start ----

void Match3GameController::Begin() {
    if (std::exchange(begun, true))
        return;
    level.ui.SetBoosters();
    level.listener.Begin(*this);
    level.boosters.Begin(*this);
    RunStartEvents();
    level.listener.OnMatchLoaded();
    StartProcessing();
}

float Match3GameController::RunStartEvent(int index) {
    bool shown = options.startPresentation;
    auto& time = level.durations;
    switch (index) {
    case 0: {
        bool show = level.settings.ShowGoalList(options.levelIndex) && shown;
        level.ui.SetGoals(level.state.AllGoals, show);
        return show ? time.GoalPanelShow.Total() : 0;
    }
    case 1:
        level.dogs.Happy();
        level.boosters.OnRetry();
        return 0;
    case 2:
        if (!level.listener.HaveTutorialsInProgress())
            return gameStarted && !idleField ? -1 : 0;  // after its last move, too
        if (!gameStarted)
            OnMatchStarted();
        return -1;
    case 3: return level.ui.SetStoreroomBoosters() && shown ? time.boosters.passiveBoosterSpawn : 0;
    case 4:
    case 6: {
        int applied = index == 4 ? level.boosters.ApplyAutoApplyBoosters() : level.boosters.ApplyPassiveBoosters();
        if (applied)
            level.dogs.OnPassiveBoosterUsed();
        return applied ? time.boosters.spawnPassiveBooster.Total() : 0;
    }
    case 5: return level.ui.SetPassiveBoosters() && shown ? time.boosters.passiveBoosterSpawn : 0;
    case 7: return IsFieldIdle() ? 0 : -1;
    case 8: return level.boosters.ApplyAnimalAbilityOnStart();
    default:
        SetIdleField(false);  // a lesson has let it look for a move before helpers changed the board
        OnMatchStarted();
        return 0;
    }
}

void Match3GameController::RunStartEvents() {
    constexpr int events = 10;
    while (startEvent < events && level.timeline.Now() >= startEventDue) {
        float wait = RunStartEvent(startEvent);
        if (wait < 0)
            return;  // asked again at the next tick
        ++startEvent;
        startEventDue = level.timeline.Now() + Timeline::StepsFor(wait);
    }
}

// ---- Time ----

void Match3GameController::Step() {
    Begin();
    level.timeline.Step();
    if (--untilTick > 0)
        return;
    untilTick = stepsPerTick;
    Tick();
}

void Match3GameController::Advance(double seconds) {
    Begin();
    constexpr double step = 1.0 / Timeline::stepsPerSecond;
    owed = std::min(owed + seconds, 0.25);  // after a long pause the level goes on where it was
    for (; owed >= step; owed -= step)
        Step();
}

bool Match3GameController::RunUntilIdle(double limit) {
    Begin();
    for (long end = level.timeline.Now() + long(limit * Timeline::stepsPerSecond);
        !CanMove() && outcome == Outcome::Playing;) {
        if (level.timeline.Now() > end)
            return false;
        int quiet = level.timeline.QuietSteps(untilTick - 1);
        level.timeline.Jump(quiet);
        untilTick -= quiet;
        Step();
    }
    return true;
}

void Match3GameController::Tick() {
    ++ticks;
    if (startEvent < 10 && process && !level.state.Finished())
        RunStartEvents();
    // Nothing comes of looking again until something else has happened, be it by the last look itself.
    if (std::exchange(eventsSeen, level.timeline.events) == level.timeline.events) {
    } else if (process)
        Process();
    else {
        auto news = level.field.FinalizeChipStateNoProcessing();
        if (news.settled)
            level.Touch();
        field.FallChips(news);
    }
    TellOfReachedGoals();
    OnTick();
    if (!NextIdleTick.Empty() && level.view.AllAnimationsFinished())
        NextIdleTick.Take()();
}

void Match3GameController::TellOfReachedGoals() {
    if (goalsReached || !level.state.Win())
        return;
    goalsReached = true;
    OnGoalsReached();
}

void Match3GameController::Process() {
    auto news = level.field.FinalizeChipsStates();
    if (news.settled)
        level.Touch();
    int shuffles = shuffleCounter;
    long before = level.timeline.events;
    field.CheckTimers(news);
    if (field.CheckMatches(news))
        idleField = false;
    if (news.dismissed || level.timeline.events != before)
        field.CountDestroyedChips();
    field.FallChips(news);
    if (!gameOver)
        field.ProcessShiftingMechanics();
    level.field.FinalizeChipsStatesMoves(news.landed);
    if (IsFieldIdle())
        field.OnFieldIdle();
    CheckCascade();
    ProcessFinalCascade();
    CheckInput(news.shuffled || shuffleCounter != shuffles);
}

bool Match3GameController::IsAtRest() const {
    return level.view.AllAnimationsFinished() && !field.HasMatches() &&
        !level.field.AnyAwake([](const Chip& c, const Cell& cell) {
            return !c.IsBonusInactive() || !c.IsAllowState() || cell.IsBlocked();
        });
}

void Match3GameController::CheckInput(bool shuffled) {
    level.input.SetAllowedInput(gameStarted && !level.state.Finished() && !shuffled);
}

// ---- The end of a cascade ----

void Match3GameController::CheckCascade() {
    if (!gameStarted || idleField || level.state.Finished() || !IsFieldIdle())
        return;
    auto move = field.possibleMoves.FindBestSwap(level.field);
    if (!move.IsDefault()) {
        idleField = true;
        hint = move;
        level.matchCount = 0;
        NotifyCascadeFinished(move);
        return;
    }
    if (gameOver)
        return;
    if (Shuffle() >= ShuffleResult::Failure) {
        GameOver();
        End(Outcome::Lost);
    }
}

ShuffleResult Match3GameController::Shuffle() {
    auto result = field.ShuffleChips();
    if (result == ShuffleResult::Success) {
        ++shuffleCounter;
        level.ui.ShowShufflePhrase();
    }
    return result;
}

void Match3GameController::RegenerateHint() {
    if (auto move = field.possibleMoves.FindBestSwap(level.field); !move.IsDefault())
        NotifyCascadeFinished(move);
}

void Match3GameController::NotifyCascadeFinished(const PossibleMoveData& move) {
    if (!gameOver) {
        int bit = 1 << int(move.pattern);
        bool outline = move.pattern != PatternType::BonusActivation && !(hintedPatternsMask & bit);
        if (outline)
            hintedPatternsMask |= bit;
        level.view.CascadeFinished(move.move, outline);
        level.boosters.SearchPrompt();
    }
    longestCascade = std::max(longestCascade, field.cascade.GetResult());
    field.cascade.EndCount();
    level.listener.NotifyEventHappened(TriggerEvents::cascade_finished);
    OnCascadeFinished();
}

// ---- The player ----

void Match3GameController::TrySwap(Point from, Point to) {
    SetIdleField(false);
    if (!level.state.Finished())
        field.TrySwap(from, to);
}

void Match3GameController::DoubleTapActivateBonus(Point p) {
    if (level.state.Finished() || !CanActivateBonus(p))
        return;
    SetIdleField(false);
    level.view.HideHint();  // as before a swap
    field.bonuses.DoubleTapActivate(p);
}

void Match3GameController::PlayHint() {
    auto move = hint.move;
    if (move.IsEmpty())
        return;
    Point from = move.SwapFromPosition(), to = move.SwapToPosition;
    if (from == to)
        DoubleTapActivateBonus(to);
    else
        TrySwap(from, to);
}

void Match3GameController::NotifySwap(Point from, Point to) {
    level.dogs.OnSwap();
    field.NotifySwap(from, to);
    level.ui.MovesUpdate(level.state.Moves(), true);
    level.listener.NotifyEventHappened(TriggerEvents::match3_swap_successful);
    level.sounds.PlaySound("chip_switch_success");
}

// ---- The end of the level ----

void Match3GameController::ProcessFinalCascade() {
    // A move bomb under thick ice never vanishes: a forced loss waits for the animations only.
    bool still = level.state.ForceLose ? level.view.AllAnimationsFinished() : IsFieldIdle();
    if (!finalCascade.IsLaunched() && outcome == Outcome::Playing && level.state.Finished() && still) {
        if (!gameOver) {
            GameOver();
            idleField = false;
        }
        if (level.state.Win())
            StartFinalCascade();
        else
            FinishGame();
    }
    if (finalCascade.IsLaunched() && process && finalCascade.Process())
        FinishFinalCascade();
}

void Match3GameController::GameOver() {
    TellOfReachedGoals();  // before what is left over is counted and paid
    gameOver = true;
    movesAtEnd = level.state.Moves();
    if (level.state.Win())
        extraCoins = CoinsForWhatIsLeft();
    else {
        level.sounds.PlaySound("match3_level_lost");
        level.sounds.PlayMusicOnce("match3_try_again");
    }
    longestCascade = std::max(longestCascade, field.cascade.GetResult());
    level.ui.HideBoosterHints();
    level.ui.SetInteractable(false);
    OnGameOver(level.state.Win());
}

void Match3GameController::StartFinalCascade() {
    finalCascade.Start();
    field.MatchesBlocked = level.settings.finalCascadeBlockMatches;
    level.field.ChipGenerator->OnFinalCascadeLaunched();
    StopProcessing();
    level.view.OnFinalCascadeLaunch();
    NextIdleTick.Add(this, [this] {
        level.sounds.PlayMusicOnce("match3_level_complete");
        if (level.settings.finalCascadeSkipEnabled && level.settings.ShowReward(options.levelIndex))
            level.ui.ShowSkipPanel([this] { SkipFinalCascade(); });
        level.ui.MovesUpdate(level.state.Moves(), false);  // won with few or none: no danger any more
        level.ui.ShowEndingPanel(true, [this] {
            if (!finalCascade.IsLaunched())
                return;  // skipped while the message was still up
            if (level.settings.ShowReward(options.levelIndex))
                level.ui.ShowCoinsPanel();
            StartProcessing();
        });
    });
}

void Match3GameController::SkipFinalCascade() {
    if (!finalCascade.Skip())
        return;
    level.ui.ShowCoinsPanel();
    level.state.SetMoves(0);
    field.bonuses.bonusesBlocked = field.MatchesBlocked = true;
    FinishFinalCascade();
}

// One for each move left and for each bonus on the board. It is settled here, once: the final cascade only shows it.
int Match3GameController::CoinsForWhatIsLeft() const {
    int count = level.state.Moves();
    level.field.ForEach([&](Point, const Chip& c, const Cell&) {
        count += (c.IsBonus() && !c.IsBonusActivated()) + (c.Child && c.Child->IsBonus());
        count += c.Type() == ChipType::CheapCoin;
    });
    return count * level.settings.coinsForExtraMove;
}

void Match3GameController::ShowCollectCoin(bool isExpensive) {
    int coins = isExpensive ? level.settings.rewardCoinDivider : level.settings.coinsForExtraMove;
    coins = std::min(coins, extraCoins - shownCoins);
    shownCoins += coins;
    level.ui.UpdateCoins(coins);
}

void Match3GameController::FinishFinalCascade() {
    level.ui.CloseSkipPanel();
    level.ui.UpdateCoins(extraCoins - std::exchange(shownCoins, extraCoins));  // what was skipped, or found no place
    StopProcessing();
    if (savingsSeen)
        FinishGame();
    else
        SavingsShown();
}

bool Match3GameController::SavingsShown() {
    if (!std::exchange(savingsAsked, true))
        level.ui.ShowPiggyBankPanel(
            [this] {
                savingsSeen = true;
                level.Touch();
                if (!finalCascade.IsLaunched())
                    FinishGame();
            },
            extraCoins);
    return savingsSeen;
}

void Match3GameController::FinishGame() {
    StopProcessing();
    if (level.state.Win())
        LockMechanics(true);  // nothing falls in while the board fades
    if (level.state.Win() && level.listener.VictoryWindowFollows()) {
        level.view.HideField([] {});  // below the window
        End(Outcome::Won);
    } else if (level.state.Win())
        level.view.HideField([this] { End(Outcome::Won); });
    else
        End(level.state.ForceLose ? Outcome::Lost : Outcome::OutOfMoves);
}

void Match3GameController::End(Outcome how) {
    if (outcome != Outcome::Playing)
        return;  // a level is won or lost once
    StopProcessing();
    outcome = how;
    OnLevelEnd(how);
}

void Match3GameController::Continue(int moves) {
    if (outcome != Outcome::OutOfMoves)
        return;
    level.state.SetMoves(level.state.Moves() + moves);
    field.triggers.PutOff(moves);
    outcome = Outcome::Playing;
    idleField = gameOver = false;
    level.ui.HideBoosterHints();
    level.dogs.OnContinue();
    level.ui.MovesUpdate(level.state.Moves(), true);
    level.ui.SetInteractable(true);
    level.sounds.PlayMusic("match3_theme");
    StartProcessing();
}

void Match3GameController::DebugWin() {
    if (!gameStarted) {  // its goals may still be shown, in the place of what is said at the end
        OnMatchStarted.Add(this, [this] { DebugWin(); });
        return;
    }
    level.state.GameWin();
    level.Touch();
}

void Match3GameController::DebugLose() {
    level.state.GameLose(false);
    level.Touch();
}

void Match3GameController::DebugAddMoves() {
    level.state.SetMoves(level.state.Moves() + 5);
    level.ui.MovesUpdate(level.state.Moves(), true);
}

void Match3GameController::ForceLose() {
    if (outcome == Outcome::OutOfMoves)
        outcome = Outcome::Playing;
    if (outcome != Outcome::Playing)
        return;
    GameOver();
    End(Outcome::Lost);
}

}
