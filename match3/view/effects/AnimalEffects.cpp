#include "match3/view/effects/AnimalEffects.h"

namespace Bramblewick::Match3::View {

void AnimalHelper::At(float seconds, std::function<void()> call) {
    Tween::Sequence(this).Interval(seconds).Call(this, std::move(call));
}

void AnimalHelper::ScaleBush(float at, float to, Ease ease) {
    auto motion = Tween::Sequence(this);
    for (auto* half : {bushBack.get(), bushFront.get()})
        motion.Insert(at, Tween::ScaleTo(*half, to, 0.25f).Eased(ease));
}

void AnimalHelper::Come(float seconds) {
    auto motion = Motion(seconds);
    ScaleBush(0, 1, Ease::OutBack);
    motion.Insert(0.1f, Tween::ScaleTo(*hero, 1, 0.3f).Eased(Ease::OutBack));
    motion.Insert(0.42f, Tween::PunchScale(*hero, {0.06f, -0.08f, 0}, 0.4f, 3, 0.6f));
    if (eyes) {
        At(0.5f, [this] { eyes->object().SetActive(true); });
        At(0.62f, [this] { eyes->object().SetActive(false); });
    }
}

void AnimalHelper::Go(float at) {
    auto motion = Tween::Sequence(this);
    motion.Insert(at, Tween::ScaleTo(*hero, 0.01f, 0.2f).Eased(Ease::InBack));
    ScaleBush(at, 0.01f, Ease::InBack);
}

void AnimalHelper::PopThing(float at, float seconds) {
    At(at, [this] { thing->SetActive(true); });
    Tween::Sequence(this).Insert(at, Tween::ScaleTo(*thing, 1, seconds).Eased(Ease::OutBack));
}

void PigHelper::Leap(Vec3 to, StepTimes T) {
    const float leaps = T[0], lands = T[0] + T[1], end = lands + T[2];
    const Vec3 way = to - object().localPosition() - hero->localPosition();
    Come(end);
    auto motion = Motion(end);
    motion.Insert(leaps - 0.18f, Tween::ScaleTo(*hero, Vec3(1.12f, 0.72f, 1), 0.15f).Eased(Ease::OutQuad));
    motion.Insert(leaps, Tween::ScaleTo(*hero, Vec3(0.85f, 1.12f, 1), 0.08f));
    motion.Insert(leaps, Tween::MoveBy(*hero, way, T[1]).Eased(Ease::InQuad));
    motion.Insert(leaps, Tween::MoveBy(*hero, {0, 1.1f, 0}, T[1] * 0.5f).Eased(Ease::OutQuad));
    motion.Insert(leaps + T[1] * 0.5f, Tween::MoveBy(*hero, {0, -1.8f, 0}, T[1] * 0.5f).Eased(Ease::InQuad));
    ScaleBush(leaps, 0.01f, Ease::InBack);
    aim->SetLocalPosition(to - object().localPosition());
    motion.Insert(0.4f, Tween::ScaleTo(*aim, 1.5f, 0.25f).Eased(Ease::OutBack));
    motion.Insert(0.4f, Tween::RotateBy(*aim, {0, 0, -180}, lands - 0.4f));
    motion.Insert(lands - 0.1f, Tween::ScaleTo(*aim, 0.01f, 0.1f));
    At(lands, [this, to, rest = T[2]] {
        hero->SetActive(false);
        thing->SetLocalPosition(to - object().localPosition());
        thing->SetActive(true);
        auto bang = Tween::Sequence(this);
        auto& mud = blast->object();
        bang.Insert(0, Tween::ScaleTo(mud, 1, 0.12f).Eased(Ease::OutBack));
        bang.Insert(0.12f, Tween::ScaleTo(mud, 1.12f, rest * 0.4f));
        bang.Insert(0.16f, Tween::To(blast.get(), blast->color, blast->color.WithAlpha(0), rest * 0.35f));
        bang.Insert(0.05f, Tween::ScaleTo(*print, 1, 0.2f).Eased(Ease::OutBack));
        bang.Insert(rest - 0.15f, Tween::ScaleTo(*print, 0.01f, 0.15f).Eased(Ease::InBack));
    });
}

void CowHelper::Ring(StepTimes T) {
    const float end = T[0] + T[1];
    Come(end);
    Go(end - 0.3f);
    PopThing(0.2f, 0.2f);
    auto motion = Motion(end);
    constexpr float swing = 0.13f;
    for (int i = 0; 0.35f + float(i) * swing < T[0] + 0.2f; ++i) {
        const float at = 0.35f + float(i) * swing;
        const bool left = i % 2 == 0;
        motion.Insert(at, Tween::RotateTo(*thing, Vec3(0, 0, left ? -26 : 26), swing).Eased(Ease::InOutSine));
        auto* wave = left ? leftWave.get() : rightWave.get();
        motion.Insert(at, Tween::To(wave, wave->color, wave->color.WithAlpha(1), 0.06f));
        motion.Insert(at + swing, Tween::To(wave, wave->color, wave->color.WithAlpha(0), swing));
    }
    motion.Insert(end - 0.3f, Tween::ScaleTo(*thing, 0.01f, 0.2f).Eased(Ease::InBack));
}

void SheepHelper::MakeTwo(SpriteRef seeker, StepTimes T) {
    const float end = T[0];
    first->sprite = second->sprite = seeker;
    Come(end);
    Go(end - 0.25f);
    PopThing(0.35f, 0.2f);
    auto motion = Motion(end);
    motion.Insert(0.62f, Tween::MoveBy(first->object(), {-0.42f, 0.12f, 0}, 0.22f).Eased(Ease::OutBack));
    motion.Insert(0.62f, Tween::MoveBy(second->object(), {0.42f, 0.12f, 0}, 0.22f).Eased(Ease::OutBack));
    motion.Insert(end - 0.25f, Tween::MoveBy(*thing, {0, 3, 0}, 0.25f).Eased(Ease::InQuad));
    motion.Insert(end - 0.2f, Tween::ScaleTo(*thing, 0.3f, 0.2f));
}

void ChickenHelper::Hatch(Vec3 counter, StepTimes T, std::function<void()> arrived) {
    constexpr float flies = 1.75f;
    const float hatches = T[0] - 0.4f, lands = std::max(T[0] + T[1], flies + 0.1f);
    Come(lands);
    Go(T[0] + 0.1f);
    PopThing(0.45f);
    auto motion = Motion(lands);
    motion.Insert(0.75f, Tween::PunchRotation(egg->object(), {0, 0, 14}, hatches - 0.75f, 7, 1));
    At((hatches + 0.75f) * 0.5f, [this] { egg->sprite = "abilities/egg_cracked"; });
    At(hatches, [this] {
        egg->object().SetActive(false);
        for (auto* part : {top.get(), bottom.get(), moves.get()})
            part->SetActive(true);
    });
    motion.Insert(hatches, Tween::MoveBy(*top, {0.5f, 0.5f, 0}, 0.35f).Eased(Ease::OutQuad));
    motion.Insert(hatches, Tween::RotateBy(*top, {0, 0, -150}, 0.35f));
    motion.Insert(hatches + 0.2f, Tween::ScaleTo(*top, 0.01f, 0.2f));
    motion.Insert(hatches, Tween::ScaleTo(*moves, 1.3f, 0.3f).Eased(Ease::OutBack));
    motion.Insert(hatches, Tween::MoveBy(*moves, {0, 0.6f, 0}, 0.35f).Eased(Ease::OutBack));
    motion.Insert(T[0] + 0.1f, Tween::ScaleTo(*bottom, 0.01f, 0.2f).Eased(Ease::InBack));
    // from wherever it is by now
    At(flies, [this, counter, seconds = lands - flies] {
        const Vec3 by = counter - object().localPosition() - thing->localPosition() - moves->localPosition();
        auto flight = Tween::Sequence(this);
        flight.Insert(0, Tween::MoveBy(*moves, {1.2f, 0, 0}, seconds * 0.5f).Eased(Ease::OutSine));
        flight.Insert(seconds * 0.5f, Tween::MoveBy(*moves, {-1.2f, 0, 0}, seconds * 0.5f).Eased(Ease::InSine));
        flight.Insert(0, Tween::MoveBy(*moves, by, seconds).Eased(Ease::InOutCubic));
        flight.Insert(seconds * 0.7f, Tween::ScaleTo(*moves, 0.8f, seconds * 0.3f));
    });
    At(lands, std::move(arrived));
}

void HorseHelper::Throw(StepTimes T) {
    const float end = T[0], up = 0.45f, shines = end - 0.45f;
    Come(end);
    Go(end - 0.25f);
    PopThing(up, 0.15f);
    auto motion = Motion(end);
    motion.Insert(up, Tween::MoveBy(*thing, {0, 1.0f, 0}, shines - up).Eased(Ease::OutQuad));
    motion.Insert(up, Tween::RotateBy(*thing, {0, 0, 360}, shines - up).Eased(Ease::OutQuad));
    motion.Insert(shines, Tween::To(light.get(), light->color, light->color.WithAlpha(1), 0.08f));
    motion.Insert(shines, Tween::ScaleTo(light->object(), 1, 0.2f).Eased(Ease::OutBack));
    motion.Insert(end - 0.2f, Tween::To(light.get(), light->color, light->color.WithAlpha(0), 0.2f));
    motion.Insert(end - 0.2f, Tween::ScaleTo(*thing, 0.01f, 0.2f).Eased(Ease::InBack));
}

}
