/*
 * Turns the field view's animations into effects on the field or over the HUD. Play works out the
 * colour and the step lengths and deals with what happens on the field; an act it doesn't know
 * goes on to PlayFlight and from there to PlayAnimal, which ignores what is left. The list of
 * steps is a member that Play refills for each animation it starts, so the other two rely on
 * having been called through it. What has to happen later is handed over as a callback that holds
 * copies of its places, since the animation may be over by then.
 */
#include "match3/view/effects/FieldEffects.h"
#include "engine/render/Camera.h"
#include "engine/render/Screen.h"
#include "match3/view/effects/AnimalEffects.h"
#include "match3/view/effects/Flights.h"
#include "match3/view/effects/Seeker.h"
#include "match3/view/hud/HudSettings.h"
#include "match3/view/hud/Pause.h"

namespace Bramblewick::Match3::View {

// What flies waits below the pause, not over it.
void FieldEffects::OnStart() {
    // The canvas's usual order is remembered once, at the start. While the pause is active the
    // canvas goes one below the pause's own, so 10 there means 9 here; a click that ends the pause
    // restores the usual value. Without a pause or a canvas there is nothing to arrange.
    auto* pause = world().scenes.FindComponent<Pause>();
    auto* canvas = overHud ? Engine::Canvas::Of(*overHud) : nullptr;
    if (pause && canvas)
        pause->OnPauseClick.Add(canvas, [pause, canvas, usual = canvas->order] {
            canvas->order = pause->IsPauseActive() ? Engine::Canvas::Of(pause->object())->order - 1 : usual;
        });
}

// The key must name an effect that carries a T, as the component is dereferenced at once.
template <class T> T& FieldEffects::Show(std::string_view key, Vec3 place, Color color, float angle, float scale) {
    return *view->Constructor().PlayEffect(key, place, color, angle, scale)->GetComponent<T>();
}

// Lets a caller give a place in the field's units although the effect is drawn on the HUD's layer.
// Without such a layer the effect is shown on the field.
template <class T> T& FieldEffects::ShowOverHud(std::string_view key, Vec3 place) {
    if (!overHud)
        return Show<T>(key, place);
    auto& layer = *overHud;
    auto& field = view->Constructor().Container();
    // The layer is laid exactly over the field: its origin goes to the container's place on the
    // screen, and its scale is the width of one unit in pixels, divided by the parent's scale. If
    // a unit runs from 400 to 480 and the parent's scale is 2, the size is 40. This is done anew
    // for each effect, so it follows the camera, but it also moves whatever is still flying on the
    // layer.
    if (auto* camera = Engine::Camera::Main(world())) {
        auto zero = camera->WorldToScreen(field.WorldPosition()), one = camera->WorldToScreen(field.ToWorld({1, 0, 0}));
        layer.SetWorldPosition({zero.x, zero.y, 0});
        float size = (one.x - zero.x) / std::max(layer.parent()->localScale().x, 1e-3f);
        layer.SetLocalScale({size, size, 1});
    }
    return *view->Constructor().PlayEffect(key, place, {}, 0, 1, &layer)->GetComponent<T>();
}

// The place is copied into the callback, which may run long after the caller has returned.
std::function<void()> FieldEffects::Pop(Vec3 place) {
    return [this, place] { ShowOverHud<Effect>("match3/fx/Arrived", place); };
}

// Many explosions at once shake no more than the strongest of them.
void FieldEffects::Shake(float strength, float seconds) {
    // A shake that is no stronger than the running one is dropped: 0.03 during 0.1 does nothing,
    // while 0.12 takes over, along with its own end time. Once the time is up, any strength starts
    // again.
    double now = world().scheduler.Now();
    if (now < shakenUntil && strength <= shakeStrength)
        return;
    shakenUntil = now + seconds;
    shakeStrength = strength;
    view->Shaker().DoPositionShake({.Duration = seconds, .Strength = {strength, strength, 0}});
}

// A vertical line is the same effect turned by 90 degrees, as the heads fly along their own x
// axis. Initialize comes before Cast, so that the colours are right from the first frame.
void FieldEffects::Line(Vec3 place, ChipType type, bool vertical, float seconds) {
    auto& line = Show<BonusSplash>(vertical ? "vertical" : "horizontal", place, {}, vertical ? 90.0f : 0.0f);
    line.Initialize(type, view->ChipLooks().GetBonusFxColor(type));
    line.Cast(seconds);
    Shake(0.03f, 0.25f);
}

void FieldEffects::Play(Animation& a) {
    // An animation is shown as a whole when its first step begins; its later steps are already
    // laid out in the effect's own motion.
    if (a.step != 0)
        return;
    auto& s = a.shown;
    auto& looks = view->ChipLooks();
    // A request without a chip has no colour to look up and gets the default one.
    auto color = [&] { return s.chip.type == ChipType::None ? Color{} : looks.GetBonusFxColor(s.chip.type); };
    const float seconds = FieldView::Seconds(a);
    // at lies halfway between from and between, so it is from itself when the two are the same.
    const Vec3 from = view->Local(s.from), to = view->Local(s.to), at = (from + view->Local(s.between)) * 0.5f;
    // The list is reused for each animation. An effect gets a view of it and must read it before
    // its method returns.
    steps.clear();
    for (int i = 0; i < a.time.Durations.size(); ++i)
        steps.push_back(FieldView::Seconds(a, i));

    switch (s.act) {
    // ---- explosions ----
    case Act::Horizontal:
    case Act::Vertical: Line(at, s.chip.type, s.act == Act::Vertical, seconds); break;
    case Act::AOEStage1Explosion:
        Show<Effect>("bombSplash", at, color());
        Shake(0.06f, 0.35f);
        break;
    case Act::AOEStage2Explosion: {
        // The combo's second stage uses the same splash, half as large again and with a stronger
        // shake.
        bool large = s.chip.bonusType == ChipBonusType::AOEComboStage2;
        Show<Effect>("doubleBombSplash", at, color(), 0, large ? 1.5f : 1.0f);
        Shake(large ? 0.1f : 0.07f, 0.4f);
        break;
    }
    case Act::TriggeredExplosion:
        Show<Effect>("triggeredExplosion", at);
        Shake(0.05f, 0.3f);
        break;
    case Act::FinalCascadeExplosion:
        Show<Effect>("finalCascadeFX", at);
        Shake(0.12f, 0.5f);
        break;

    // ---- pairs ----
    case Act::CreateCombination: {
        auto& pair = Show<Combination>("combination", (from + to) * 0.5f);
        pair.PlaceChips((to - from) * 0.5f, (from - to) * 0.5f);  // the first stands on the second point
        auto other = view->GetChipSprites(s.other);
        // A field resource has no fixed look of its own here: it takes that of the resource the
        // level's goal asks for, if there is one.
        auto wanted = view->GoalResource(GoalType::FieldResource);
        if (s.other.type == ChipType::FieldResource && wanted != Resource::Nothing)
            other.main = goalLooks->GetDropItemSprites(wanted).main;
        pair.InitChips(view->GetChipSprites(s.chip), other);
        // Wheel has to be called before Combine, which reads it. If both chips are colour bombs,
        // the first one turns.
        if (s.chip.type == ChipType::ColorBomb || s.other.type == ChipType::ColorBomb)
            pair.Wheel(s.chip.type == ChipType::ColorBomb);
        pair.Combine(steps, a.time.After);
        break;
    }
    case Act::CombinationAOEAndLine: {
        auto& bomb = Show<CombinationAoeAndLine>("aoeLine", at);
        bomb.Initialize(view->GetChipSprites(s.chip));
        // Called twice during the effect, first for the shot across and then for the one down, so
        // the place and the type are copied.
        bomb.Play(steps, [this, at, type = s.chip.type, lineTime = 0.4f](bool vertical) {
            // The three lines lie side by side, one cell apart: rows for the shot across, columns
            // for the shot down. Each of them asks for a weak shake, which the stronger one after
            // the loop replaces.
            Vec3 aside = vertical ? Vec3(FieldGrid::CELL_SIZE, 0, 0) : Vec3(0, FieldGrid::CELL_SIZE, 0);
            for (int i : {-1, 1, 0})
                Line(at + aside * float(i), type, vertical, lineTime);
            Shake(0.09f, 0.35f);
        });
        break;
    }
    case Act::CombinationColorBombAndColorBomb: {
        auto& pair = Show<CombinationColorBombAndColorBomb>("colorBombAndColorBomb", (from + to) * 0.5f);
        pair.PlaceSprites((to - from) * 0.5f, (from - to) * 0.5f);
        // The shake waits for the burst, not for the start of the whirl.
        pair.Combine(steps, [this] { Shake(0.14f, 0.6f); });
        break;
    }

    // ---- the colour bomb ----
    case Act::ColorBombTrail: Show<ColorBombTentacle>("colorBombTrail", at).Reach(to, color(), steps); break;
    case Act::ColorBombSplash: Show<ColorBombSplashObject>("colorBombSplash", at).Play(seconds); break;

    // ---- seekers ----
    case Act::BoxWithSeekers: Show<Effect>("boxWithSeekers", at, color()); break;
    case Act::SeekerCross: {
        // The mean of the points, with each share divided before it is added, so two points give
        // the middle between them. An empty list leaves the field's origin and divides nothing.
        Vec3 middle(0);
        for (Point p : s.points)
            middle += view->Local(p) / float(s.points.size());
        Show<Effect>("seekerCross", middle);
        break;
    }
    case Act::Seeker: {
        auto& seeker = Show<Seeker>(s.chip.bonusType == ChipBonusType::AOEStage1 ? "aoeSeeker" : "seeker", at);
        seeker.Initialize(looks.GetSeekerSprites(s.chip));
        seeker.Fly(to, steps);
        break;
    }

    // ---- the whole field ----
    case Act::WindBlow: {
        // A way with no x goes by the sign of y, and all others by the sign of x alone: (-3, 3) is
        // treated as (-1, 0) and gives 90.
        auto way = s.to - s.from;
        Show<Effect>("windFX", from, {}, way.x == 0 ? (way.y < 0 ? 180.0f : 0.0f) : way.x < 0 ? 90.0f : 270.0f);
        break;
    }
    case Act::SpawnFXOnField:
        // Both ends are given relative to the effect's place in their middle: with from at 1 and
        // between at 3 it stands at 2, and the ends are -1 and 1. Without a key nothing is shown.
        if (s.key)
            Show<Effect>(s.key, at).Between(from - at, view->Local(s.between) - at);
        break;
    case Act::LevelComplete:
        if (auto* hud = view->Hud())
            hud->ShowLevelCompleteMessage();
        break;
    default: PlayFlight(a);
    }
}

void FieldEffects::PlayFlight(Animation& a) {
    auto& s = a.shown;
    const float seconds = FieldView::Seconds(a);
    const Vec3 from = view->Local(s.from), to = view->Local(s.to), at = (from + view->Local(s.between)) * 0.5f;
    // Without the layer over the HUD its places are not used either, and flights go to a fixed
    // point above the field's origin.
    auto* hud = overHud ? view->Hud() : nullptr;
    auto hudPlace = [&](Vec2 (HudPlaces::*place)()) { return hud ? view->Local((hud->*place)()) : Vec3(0, 4, 0); };

    switch (s.act) {
    case Act::GoalChipCollected: {
        auto goal = view->GoalPlace(s);
        auto& chip = ShowOverHud<Flight>("collectedGoalChip", at);
        chip.picture->sprite = view->GetChipSprites(s.chip).main;
        chip.MoveAsGoal(goal, seconds);
        break;
    }
    case Act::CoinCollected: {
        // The same goal serves the flight and the effect shown on arrival, so the two can't drift
        // apart.
        auto goal = hudPlace(&HudPlaces::GetCoinPosition);
        ShowOverHud<Flight>("collectedCoin", at).MoveAsGoal(goal, seconds, Pop(goal));
        break;
    }
    case Act::CollectMovesChip: {
        auto& chip = ShowOverHud<CollectedMovesChip>("collectedMoves", at);
        chip.picture->sprite = movesLooks->GetMovesSprite(s.chip.type);
        chip.Fly(hudPlace(&HudPlaces::GetCountPosition), steps);
        break;
    }
    case Act::HiddenObjectCollected: {
        auto goal = view->GoalPlace(s);
        // The object may cover several cells, so it starts from the middle between its two
        // corners.
        auto& h = s.hiddenObject;
        auto& object = ShowOverHud<CollectedHiddenObject>(
            "collectedHiddenObject", (view->Local(h.leftTopAngle) + view->Local(h.RightBottomAngle())) * 0.5f);
        object.Init(h, goalLooks->GetHiddenObjectSprite(s.resource).main);
        object.Fly(goal, steps);
        break;
    }
    case Act::DropItemCollected:
    case Act::ExtraResourceCollected: {
        auto goal = view->GoalPlace(s);
        auto& item = ShowOverHud<CollectedDropItem>(
            s.act == Act::DropItemCollected ? "collectedDropItem" : "collectedExtraResource", at);
        item.picture->sprite = goalLooks->GetDropItemSprites(s.resource).main;
        // The item is given the middle of the screen as well as its goal, both turned into the
        // field's units.
        item.Fly(view->Local(Engine::Screen::Of(world()).Size() * 0.5f), goal, steps);
        break;
    }
    case Act::CoinTrail:
    case Act::SurpriseBoxSpawn: {
        bool box = s.act == Act::SurpriseBoxSpawn;
        if (box)
            Show<Effect>("CreateFX", from);
        // A request without a starting cell, as for the moves left over, starts from the HUD's
        // counter.
        auto start = s.from.IsDefault() ? hudPlace(&HudPlaces::GetCountPosition) : from;
        ShowOverHud<CoinTrail>("coinTrail", start).Launch(to, steps[0], steps[1], [this, to] {
            Show<Effect>("LandingFX", to);
        });
        break;
    }
    case Act::MoveChip: {
        // Shown on the field and not over the HUD, as the chip goes from cell to cell.
        auto& chip = Show<CellContainerChip>("cellContainerChip", from);
        chip.picture->sprite = view->GetChipSprites(s.chip).main;
        chip.Slide(to, steps);
        break;
    }
    case Act::JumpOutField:
    case Act::JumpScreen: {
        auto& chip = Show<JumpOutChip>("jumpOutFieldChip", from);
        chip.picture->sprite = view->GetChipSprites(s.chip).main;
        if (s.act == Act::JumpOutField) {
            chip.Jump(seconds);
        } else {
            auto& chance = Engine::ChanceForShow(*this);
            // The two shares pick a random point of the screen: 0.5 and 0.5 would be its middle.
            const Vec2 share{chance.Value(), chance.Value()};
            chip.JumpScreen(view->Local(Engine::Screen::Of(world()).Size() * share), seconds);
        }
        break;
    }
    case Act::BringBooster: {
        auto& booster = ShowOverHud<BroughtBooster>("broughtBooster", hudPlace(&HudPlaces::BoosterRoot));
        booster.picture->sprite = view->GetChipSprites(s.chip).main;
        // The booster flies over the HUD, but its landing belongs to the field, so that effect is
        // shown there.
        booster.Fly(to, seconds, [this, to] { Show<Effect>("LandingFX", to); });
        break;
    }
    case Act::ShovelDeleteChip: Show<Shovel>("shovel", from).Dig(steps); break;
    default: PlayAnimal(a);
    }
}

void FieldEffects::PlayAnimal(Animation& a) {
    auto& s = a.shown;
    auto* hud = view->Hud();
    // Animals start from their booster's place in the HUD, or from a fixed point below the field's
    // origin when there is no HUD.
    const Vec3 root = hud ? view->Local(hud->AnimalBoosterRoot()) : Vec3(0, -4, 0);
    switch (s.act) {
    case Act::PigExplosion: {
        auto& pig = ShowOverHud<PigHelper>("pig", root);
        pig.Leap(view->Local(s.from), steps);
        // The shake comes after the first two steps of the leap. It is hung on the pig itself
        // through At.
        pig.At(steps[0] + steps[1], [this] { Shake(0.12f, 0.45f); });
        break;
    }
    case Act::CowExplosion: {
        auto& cow = ShowOverHud<CowHelper>("cow", root);
        cow.Ring(steps);
        // The points are copied, since the splashes come a whole step later.
        cow.At(steps[0], [this, points = s.points] {
            for (Point p : points)
                Show<Effect>("milkSplash", view->Local(p));
        });
        break;
    }
    case Act::SheepSeeker:
        ShowOverHud<SheepHelper>("sheep", root)
            .MakeTwo(view->GetChipSprites({ChipType::Colorless, ChipBonusType::Seeker}).main, steps);
        break;
    case Act::ChickenMoves: {
        auto counter = hud ? view->Local(hud->GetCountPosition()) : Vec3(0, 4, 0);
        ShowOverHud<ChickenHelper>("chicken", root).Hatch(counter, steps, Pop(counter));
        break;
    }
    case Act::HorsePresent: ShowOverHud<HorseHelper>("horse", root).Throw(steps); break;
    // The end of the chain: an act that none of the three methods knows is passed over in silence.
    default: break;
    }
}

}
