/*
 * Turns what the rules ask for into animation records. A request runs its configured timing
 * through the caller's delays, gets a record from OfField, fills in a.shown and only then passes
 * it to Start, whose events it returns so that callbacks can be hung on them. OfFieldWith shortens
 * this for effects that show one chip, and Flight for things that are collected. The Push value
 * given to Start differs by kind, and hidden objects also keep a list of corners that shrinks as
 * their animations start.
 */
#include "match3/model/EffectRequests.h"
#include "match3/model/Require.h"

namespace Bramblewick::Match3 {

// ---- Bonuses and explosions ----

AnimationEvents& EffectRequests::OfFieldWith(Act act, const Duration& time, Point from, Point to, BaseChip chip) {
    // The chip goes in between OfField and Start, so the record is complete when it is handed
    // over. A request that shows more than one chip, or a second point, has to do these steps
    // itself.
    auto& a = OfField(act, time, from, to);
    a.shown.chip = chip;
    return Start(a);
}
AnimationEvents& EffectRequests::ActivateHorizontalBonus(Point p, BaseChip bonus, AddDelays delays) {
    return OfFieldWith(Act::Horizontal, delays(durations.field.lineBonus), p, p, bonus);
}
AnimationEvents& EffectRequests::ActivateVerticalBonus(Point p, ChipType type, AddDelays delays) {
    return OfFieldWith(Act::Vertical, delays(durations.field.lineBonus), p, p, {type, ChipBonusType::Vertical});
}
AnimationEvents& EffectRequests::ActivateAOEStage1(Point p, ChipType type, AddDelays delays) {
    // The same delays go to the wave and to the explosion, so a shift given by the rules reaches
    // both requests.
    ExplosionWave(p, delays);
    return OfFieldWith(
        Act::AOEStage1Explosion, delays(durations.field.bombBonus), p, p, {type, ChipBonusType::AOEStage1});
}
AnimationEvents& EffectRequests::ActivateAOEStage2(Point p, ChipType type, AddDelays delays) {
    // The explosion is requested before its wave here, unlike in stage 1 and the combo, so its
    // events are kept in a reference until the wave has been requested too.
    auto& events = OfFieldWith(
        Act::AOEStage2Explosion, delays(durations.field.bombActivatedBonus), p, p, {type, ChipBonusType::AOEStage2});
    ExplosionWave(p, delays);
    return events;
}
AnimationEvents& EffectRequests::ActivateAOECombo(Point p, ChipType type, AddDelays delays) {
    ExplosionWave(p, delays);
    return OfFieldWith(Act::AOEStage2Explosion, delays(durations.field.bombActivatedBonus), p, p,
        {type, ChipBonusType::AOEComboStage2});
}
AnimationEvents& EffectRequests::ActivateDoubleAOE(Point p, ChipType type, AddDelays delays) {
    // This wave comes on top of the one that ActivateAOECombo requests: a double makes two wave
    // requests at p but a single explosion, and the events returned belong to that explosion.
    ExplosionWave(p, delays);
    return ActivateAOECombo(p, type, delays);
}
AnimationEvents& EffectRequests::CombinationAOEAndLine(Point start, BaseChip bomb, AddDelays delays) {
    // Checked before a record is made, so a wrong chip leaves no half-filled animation behind.
    // AOEStage2 is refused as well, though it is also an area bonus.
    if (bomb.bonusType != ChipBonusType::AOEStage1)
        Fail("Chip must be an aoe bonus, target chip: " + bomb.ToString());
    return OfFieldWith(Act::CombinationAOEAndLine, delays(durations.field.combinationBombAndLine), start, start, bomb);
}
AnimationEvents& EffectRequests::CombinationColorBombAndColorBomb(
    Point explosion, Point combination, AddDelays delays) {
    // The explosion is the first point and the place of the combination the second; the empty chip
    // means that no particular chip is shown.
    return OfFieldWith(Act::CombinationColorBombAndColorBomb, delays(durations.field.combinationColorBombs), explosion,
        combination, {});
}
AnimationEvents& EffectRequests::CreateCombination(
    Point from, BaseChip fromChip, Point to, BaseChip toChip, AddDelays delays) {
    auto& a = OfField(Act::CreateCombination, delays(durations.field.createCombination), from, to);
    a.shown.chip = fromChip;
    a.shown.other = toChip;
    return Start(a);
}
AnimationEvents& EffectRequests::LetColorBombTentacle(Point from, Point to, AddDelays delays) {
    // One origin is passed as both, so shown.between equals the start and the longer overload
    // needs no special case.
    return LetColorBombTentacle(from, from, to, delays);
}
AnimationEvents& EffectRequests::LetColorBombTentacle(Point one, Point two, Point to, AddDelays delays) {
    auto& a = OfField(Act::ColorBombTrail, delays(durations.field.colorBombTentacle), one, to);
    a.shown.between = two;
    // There may be no chip to find at the target; an empty BaseChip is shown then instead of
    // following a null pointer.
    auto* target = ChipAt(to);
    a.shown.chip = target ? target->chip : BaseChip{};  // as it is now: it may be gone when its arm sets out
    return Start(a);
}
AnimationEvents& EffectRequests::ColorBombSplash(Point one, Point two, float seconds, AddDelays delays) {
    // The length comes from the caller and not from the settings: 0.4 seconds gives one step of
    // 0.4 with nothing before or after, a full duration of 0.4 until delays adds to it.
    auto& a = OfField(Act::ColorBombSplash, delays(Duration{0, {seconds}, 0}), one, one);
    a.shown.between = two;
    return Start(a);
}
AnimationEvents& EffectRequests::ActivateSeeker(BaseChip chip, Point from, Point to, AddDelays delays) {
    return ActivateSeekerCombo(chip, from, from, to, delays);
}
AnimationEvents& EffectRequests::ActivateSeekerCombo(
    BaseChip combo, Point seeker, Point combination, Point target, AddDelays delays) {
    // The record runs from the seeker to its target, and the place of the combination travels in
    // shown.between. A lone seeker passes its own place there.
    auto& a = OfField(Act::Seeker, delays(durations.field.seeker), seeker, target);
    a.shown.between = combination;
    a.shown.chip = combo;
    return Start(a);
}
AnimationEvents& EffectRequests::SeekerCross(AddDelays delays, const std::vector<Point>& points) {
    // The first point only gives the record a position, while the whole list goes into
    // shown.points. An empty list falls back to Point{}, since points[0] would read past its end.
    auto& a = OfField(Act::SeekerCross, delays(durations.field.seekerCross), points.empty() ? Point{} : points[0], {});
    a.shown.points = points;
    return Start(a);
}
void EffectRequests::BoxWithSeekersExplosion(Point p, ChipType type, AddDelays delays) {
    OfFieldWith(
        Act::BoxWithSeekers, delays(durations.field.boxWithSeekers), p, p, {type, ChipBonusType::BoxWithSeekers});
}
AnimationEvents& EffectRequests::TriggeredExplosion(Point p) {
    // Takes no delays, so the configured timing is used as it stands, and it is the one request
    // here that starts with AddInstantly.
    return Start(OfField(Act::TriggeredExplosion, durations.field.triggeredExplosion, p, p), Push::AddInstantly);
}

// ---- Flights ----

AnimationEvents& EffectRequests::Flight(Act act, const Duration& time, Point from, Point between, BaseChip chip,
    Resource resource, int spot, Engine::Vec3 location) {
    // The chip's own place serves as both ends on the field; a second place, if there is one, goes
    // into between. Spot is stored as shown.number, with -1 from the requests that have no spot to
    // give.
    auto& a = OfField(act, time, from, from);
    a.shown.between = between;
    a.shown.chip = chip;
    a.shown.resource = resource;
    a.shown.number = spot;
    a.shown.location = location;
    // The moves chip alone is pushed with PushNotCount; the other flights use PushThrough. A new
    // act gets PushThrough unless it is added to this test.
    return Start(a, act == Act::CollectMovesChip ? Push::PushNotCount : Push::PushThrough);
}
AnimationEvents& EffectRequests::AnimateChipGoalCollected(
    Point p, BaseChip chip, const GoalViewData& data, AddDelays delays) {
    return Flight(Act::GoalChipCollected, delays(durations.goals.chipCollected), p, p, chip, data.Resource, data.Spot,
        data.Location);
}
AnimationEvents& EffectRequests::AnimateChipGoalCollectedBetween(
    Point one, Point two, BaseChip chip, int spot, AddDelays delays) {
    return Flight(Act::GoalChipCollected, delays(durations.goals.chipCollected), one, two, chip, Resource::Nothing,
        spot, {0, 0, 0});
}
AnimationEvents& EffectRequests::AnimateDropItemCollected(Point p, Resource resource, int spot, AddDelays delays) {
    return Flight(
        Act::DropItemCollected, delays(durations.goals.dropItemCollected), p, p, {}, resource, spot, {0, 0, 0});
}
AnimationEvents& EffectRequests::AnimateExtraResourceCollected(Point p, Resource resource, int spot, AddDelays delays) {
    return Flight(Act::ExtraResourceCollected, delays(durations.goals.extraResourceCollected), p, p, {}, resource, spot,
        {0, 0, 0});
}
AnimationEvents& EffectRequests::CollectHiddenObject(
    const HiddenObjectSettings& object, Resource resource, int spot, AddDelays delays) {
    auto corner = object.leftTopAngle;
    // Comes first, so a corner that isn't listed makes no record.
    Require(std::find(hidden.begin(), hidden.end(), corner) != hidden.end(), "Can't find hidden object {0}", {corner});
    auto& a = OfField(Act::HiddenObjectCollected, delays(durations.goals.hiddenObjectCollected), corner, corner);
    a.shown.hiddenObject = object;
    a.shown.resource = resource;
    a.shown.number = spot;
    a.shown.location = {0, 0, 0};
    // The corner stays listed until the animation starts, which may be later than this call. It is
    // captured by value because object belongs to the caller; this is captured as a pointer, so
    // these requests must outlive the wait.
    return Start(a).OnStart([this, corner] { std::erase(hidden, corner); });
}
AnimationEvents& EffectRequests::AnimateMovesChipCollected(Point p, ChipType type, AddDelays delays) {
    return Flight(Act::CollectMovesChip, delays(durations.goals.movesChipCollected), p, p, {type, ChipBonusType::None},
        Resource::Nothing, -1, {0, 0, 0});
}
AnimationEvents& EffectRequests::AnimateCoinCollected(Point p, AddDelays delays) {
    // Coins share the chipCollected timing with goal chips: changing that setting changes both.
    return Flight(
        Act::CoinCollected, delays(durations.goals.chipCollected), p, p, {}, Resource::Nothing, -1, {0, 0, 0});
}
AnimationEvents& EffectRequests::CoinTrail(Point to, AddDelays delays) { return CoinTrail(Point::Default, to, delays); }
AnimationEvents& EffectRequests::CoinTrail(Point from, Point to, AddDelays delays) {
    return Start(OfField(Act::CoinTrail, delays(durations.field.coinTrail), from, to), Push::PushNotCount);
}
AnimationEvents& EffectRequests::SurpriseBoxSpawn(Point from, Point to, AddDelays delays) {
    return Start(
        OfField(Act::SurpriseBoxSpawn, delays(durations.field.surpriseBoxSpawn), from, to), Push::PushNotCount);
}

}
