#include "match3/view/effects/FieldEffects.h"
#include "match3/view/effects/Seeker.h"

namespace Bramblewick::Match3::View {

template<class T> T& FieldEffects::Show(std::string_view key, Vec3 place, Color color, float angle, float scale) {
    return *view->Constructor().PlayEffect(key, place, color, angle, scale)->GetComponent<T>();
}

// Many explosions at once shake no more than the strongest of them.
void FieldEffects::Shake(float strength, float seconds) {
    double now = world().scheduler.Now();
    if (now < shakenUntil && strength <= shakeStrength) return;
    shakenUntil = now + seconds;
    shakeStrength = strength;
    view->Shaker().DoPositionShake({.Duration = seconds, .Strength = {strength, strength, 0}});
}

void FieldEffects::Line(Vec3 place, ChipType type, bool vertical, float seconds) {
    auto& line = Show<BonusSplash>(vertical ? "vertical" : "horizontal", place, {}, vertical ? 90.0f : 0.0f);
    line.Initialize(type, view->ChipLooks().GetBonusFxColor(type));
    line.Cast(seconds);
    Shake(0.03f, 0.25f);
}

void FieldEffects::Play(Animation& a) {
    if (a.step != 0) return;
    auto& s = a.shown;
    auto& looks = view->ChipLooks();
    auto color = [&] { return looks.GetBonusFxColor(s.chip.type); };
    const float seconds = FieldView::Seconds(a);
    const Vec3 from = view->Local(s.from), to = view->Local(s.to), at = (from + view->Local(s.between)) * 0.5f;
    steps.clear();
    for (int i = 0; i < a.time.Durations.size(); ++i) steps.push_back(FieldView::Seconds(a, i));

    switch (s.act) {
        // ---- explosions ----
        case Act::Horizontal: case Act::Vertical: Line(at, s.chip.type, s.act == Act::Vertical, seconds); break;
        case Act::AOEStage1Explosion:
            Show<Effect>("bombSplash", at, color());
            Shake(0.06f, 0.35f);
            break;
        case Act::AOEStage2Explosion: {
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
            pair.PlaceChips((to - from) * 0.5f, (from - to) * 0.5f);            // the first stands on the second point
            pair.InitChips(view->GetChipSprites(s.chip), view->GetChipSprites(s.other));
            pair.Combine(steps, a.time.After);
            break;
        }
        case Act::CombinationAOEAndLine: {
            auto& bomb = Show<CombinationAoeAndLine>("aoeLine", at);
            bomb.Initialize(view->GetChipSprites(s.chip));
            bomb.Play(steps, [this, at, type = s.chip.type, lineTime = 0.4f](bool vertical) {
                Vec3 aside = vertical ? Vec3(FieldGrid::CELL_SIZE, 0, 0) : Vec3(0, FieldGrid::CELL_SIZE, 0);
                for (int i : {-1, 1, 0}) Line(at + aside * float(i), type, vertical, lineTime);
                Shake(0.09f, 0.35f);
            });
            break;
        }
        case Act::CombinationColorBombAndColorBomb: {
            auto& pair = Show<CombinationColorBombAndColorBomb>("colorBombAndColorBomb", (from + to) * 0.5f);
            pair.PlaceSprites((to - from) * 0.5f, (from - to) * 0.5f);
            pair.Combine(steps, [this] { Shake(0.14f, 0.6f); });
            break;
        }

        // ---- the colour bomb ----
        case Act::ColorBombTrail: Show<ColorBombTentacle>("colorBombTrail", at).Reach(to, steps); break;
        case Act::ColorBombSplash: Show<ColorBombSplashObject>("colorBombSplash", at).Play(seconds); break;

        // ---- seekers ----
        case Act::BoxWithSeekers: Show<Effect>("boxWithSeekers", at, color()); break;
        case Act::SeekerCross: {
            Vec3 middle(0);
            for (Point p : s.points) middle += view->Local(p) / float(s.points.size());
            Show<Effect>("seekerCross", middle);
            break;
        }
        case Act::Seeker: {
            auto& seeker = Show<Seeker>(s.chip.bonusType == ChipBonusType::AOEStage1 ? "aoeSeeker" : "seeker", at);
            seeker.Initialize(looks.GetSeekerSprites(s.chip));
            seeker.Fly(to, steps);
            break;
        }
        default: break;
    }
}

}
