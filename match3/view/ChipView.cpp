#include "match3/view/ChipView.h"
#include "framework/core/Check.h"
#include "match3/view/FieldView.h"
#include "match3/view/Orders.h"

namespace Bramblewick::Match3::View {

// Units a second squared: full speed after a tenth of a second and half a cell.
static constexpr float fallAcceleration = 60;
static constexpr float chaseSpeed = 1.2f;  // times the even speed, until it has made up for its slow start

void ChipView::OnAwake() {
    container = object().FindChild("Container");
    Check::NotNull(container, "The template {0} has no child Container", object().name);
    body = GetComponentInChildren<ContainerBehaviour>();
    chipFX = GetComponentInChildren<ChipFX>();
}

// ---- What it is ----

void ChipView::Init(FieldView& f, BaseChip kind) {
    field = &f;
    chip = kind;
    SetOrderInLayer(0);  // parts come and go with their own orders
    auto& constructor = f.Constructor();
    for (auto* inside : std::exchange(interior, {}))
        constructor.ObjectPool().Put(*inside);
    for (auto& part : f.ChipLooks().GetInteriorTemplates(kind))
        interior.push_back(constructor.Take(part, *mainContainer));

    for (auto* part : object().GetComponentsInChildren<ChipComponent>(true))
        part->Initialize(kind, f);
}

void ChipView::Deinitialize() {
    if (!field)
        return;
    for (auto* inside : std::exchange(interior, {}))
        field->Constructor().ObjectPool().Put(*inside);
    DropBarrier();
}

void ChipView::InitBarrier(const Barrier& model) {
    DropBarrier();
    auto* source = field->ChipLooks().GetBarrierTemplate(model.Type());
    if (!source)
        return;
    auto* made = field->Constructor().Take(*source, *mainContainer);
    made->SetLocalPosition(Vec3(0));
    barrier = made->GetComponent<BarrierPart>();
    barrier->Init(model);
}
void ChipView::BreakBarrier(const Barrier& newBarrier) {
    if (!barrier)
        return;
    barrier->Hit(newBarrier);
    field->Constructor().PlayEffect(barrier->hitFX, object().localPosition());
}
void ChipView::DropBarrier() {
    SetOrderInLayer(0);
    if (auto* gone = std::exchange(barrier, nullptr))
        field->Constructor().ObjectPool().Put(gone->object());
}

void ChipView::HighLight(bool state) {
    highlight->SetActive(state);
    SetBool("Selected", state);
}
void ChipView::Press(bool down) { SetBool("Pressed", down); }
void ChipView::SetMoveTimer(int moves) {
    if (auto* part = object().GetComponentInChildren<TriggerChip>())
        part->SetMoveTimer(moves);
}
void ChipView::SetColorBottle(float level) {
    if (auto* part = object().GetComponentInChildren<ColorBottleChip>())
        part->SetValue(level);
}

// ---- The pool ----

void ChipView::OnGetFromObjectPool() { SetActive(true); }
void ChipView::OnPutIntoObjectPool() {
    StandStill();
    nudge.Kill();
    container->SetLocalPosition(Vec3(0));
    highlight->SetActive(false);
    actor = nullptr;
    SetOrderInLayer(0);
}

// ---- Motions ----

void ChipView::Swap(Vec3 displacement, float seconds) {
    Tween::MoveBy(object(), displacement, seconds).Eased([](float t) { return (t + Shape(Ease::InOutSine, t)) / 2; });
}
void ChipView::StandStill() {
    Tween::KillAll(object());
    way.clear();
    falling = landing = false;
    entering = Direction::None;
    for (auto* s : std::exchange(clipped, {}))
        s->mode = DrawMode::Simple;
}
void ChipView::JumpTo(Vec3 position) {
    StandStill();
    ShowFalling(false);  // it may come to rest right there, without another fall that would end
    object().SetLocalPosition(position);
}
void ChipView::RadialShake(Vec3 force, float seconds) {
    Tween::Sequence(&object())
        .Append(Tween::MoveBy(object(), force, seconds / 2).Eased(Ease::OutSine))
        .Append(Tween::MoveBy(object(), -force, seconds / 2).Eased(Ease::InOutSine));
}
void ChipView::ExplosionWave(Vec3 force, float seconds, float delay) {
    Tween::Sequence(&object())
        .Interval(delay)
        .Append(Tween::MoveBy(object(), force, seconds / 2).Eased(Ease::OutSine))
        .Append(Tween::MoveBy(object(), force * -1.5f, seconds / 2).Eased(Ease::InOutSine))
        .Append(Tween::MoveBy(object(), force * 0.5f, seconds / 2).Eased(Ease::InOutSine));
}

void ChipView::Fall(Vec3 displacement, float seconds, Direction enters) {
    if (!falling) {
        speed = owed = allowed = 0;
        falling = true;
    }
    landing = false;
    way.push_back(displacement);
    float length = glm::length(displacement);
    evenSpeed = length / std::max(seconds, 0.001f);
    owed += length;
    if (enters != Direction::None) {
        entering = enters;
        edge = object().localPosition() + displacement * 0.5f;
        clipped = container->GetComponentsInChildren<SpriteRenderer>();
        ShowEntered();
    }
    ShowFalling(true);
}

void ChipView::Advance(float seconds) {
    float granted = std::min(owed, evenSpeed * seconds);
    owed -= granted;
    allowed += granted;
    speed = std::min(speed + fallAcceleration * seconds, evenSpeed * chaseSpeed);
    float step = std::min(speed * seconds, allowed);
    allowed -= step;
    auto position = object().localPosition();
    while (!way.empty() && step > 0) {
        auto& leg = way.front();
        float length = glm::length(leg);
        if (step < length - 1e-5f) {
            auto part = leg * (step / length);
            position += part;
            leg -= part;
            break;
        }
        position += leg;
        step -= length;
        way.erase(way.begin());
    }
    object().SetLocalPosition(position);
    if (entering != Direction::None)
        ShowEntered();
    if (way.empty() && landing)
        Land();
}

void ChipView::Land() {
    falling = landing = false;
    ShowFalling(false);
}

void ChipView::ShowFalling(bool state) {
    SetBool("Fall", state);
    if (barrier)
        barrier->SetFalling(state);
}

void ChipView::ShowEntered() {
    constexpr float half = 0.343f;  // of a chip's picture
    auto past = object().localPosition() - edge;
    bool upright = entering == Direction::Down || entering == Direction::Up;
    float along = upright ? -past.y : past.x;
    if (entering == Direction::Up || entering == Direction::Left)
        along = -along;
    float shown = (along + half) / (2 * half);
    for (auto* s : clipped) {
        s->mode = shown < 1 ? DrawMode::Filled : DrawMode::Simple;
        s->fillMethod = upright ? FillMethod::Vertical : FillMethod::Horizontal;
        s->fillReversed = entering == Direction::Up || entering == Direction::Right;
        s->fill = shown;
    }
    if (shown >= 1) {
        entering = Direction::None;
        clipped.clear();
    }
}

// ---- Looks ----

void ChipView::SetBool(const char* parameter, bool value) { body->animator->SetBool(parameter, value); }
void ChipView::SetTrigger(const char* parameter) { body->animator->SetTrigger(parameter); }
void ChipView::SetOrderInLayer(int shift) {
    if (shift == orderShift)
        return;
    for (auto* part : object().GetComponentsInChildren<Renderer>(true))
        part->order += shift - orderShift;
    orderShift = shift;
}
void ChipView::PlayFX(std::string ChipFX::* effect) {
    if (chipFX && chipFX->Enabled())
        field->Constructor().PlayEffect(
            chipFX->*effect, object().localPosition(), field->ChipLooks().GetDismissFxColor(chip.type));
}

void ChipView::SetHintWeight(float weight) {
    body->animator->SetLayerWeight(body->animator->LayerIndex("Hint"), weight);
}
void ChipView::ShowHint() {
    SetHintWeight(1);
    SetTrigger("Hint_Trig");
}
void ChipView::Nudge(Vec3 way) {
    EndNudge();
    SetOrderInLayer(Order::step);
    nudge = Tween::Sequence(this);
    for (float share : {0.42f, 0.3f})
        nudge.Append(Tween::LocalMove(*container, way * share, 0.2f).Eased(Ease::OutQuad))
            .Append(Tween::LocalMove(*container, Vec3(0), 0.22f).Eased(Ease::InOutSine));
    nudge.OnComplete(this, [this] { SetOrderInLayer(0); });
}
void ChipView::EndNudge() {
    if (!nudge.IsActive())
        return;
    nudge.Kill();
    nudge = Tween::LocalMove(*container, Vec3(0), 0.08f);
    SetOrderInLayer(0);
}
void ChipView::HideHint() {
    EndNudge();
    SetHintWeight(0);
    SetBool("HintTutorial", false);
}
void ChipView::ShowHintTutorial() {
    SetHintWeight(1);
    SetBool("HintTutorial", true);
}

}
