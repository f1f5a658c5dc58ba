#include "match3/mechanics/Match3GameController.h"
#include "match3/view/FieldView.h"
#include "match3/view/Orders.h"

namespace Bramblewick::Match3::View {

static Direction DirectionOf(Point from, Point to) {
    auto step = to - from;
    return step.x > 0 ? Direction::Down : step.x < 0 ? Direction::Up : step.y < 0 ? Direction::Left : Direction::Right;
}

// Every animation of a single chip, step by step.
void FieldView::PlayOfChip(ChipView& chip, Animation& a) {
    auto& s = a.shown;
    const int step = a.step, steps = a.time.Durations.size();
    const bool begins = step == 0, ends = step == steps;
    auto displacement = [&] { return Local(s.to) - Local(s.from); };

    switch (s.act) {
    case Act::SwapForeground:
    case Act::SwapBackground: {
        bool front = s.act == Act::SwapForeground;
        if (begins) {
            if (front)
                chip.SetOrderInLayer(Order::step);
            chip.SetBool(front ? "SwapForeground" : "SwapBackground", true);
            // The rules look for matches at their next tick only: the chips are on their way until then, instead of
            // waiting.
            float untilTick = game ? float(game->StepsUntilTick() - 1) / Timeline::stepsPerSecond : 0;
            chip.Swap(displacement(), Seconds(a) + untilTick);
        }
        if (step == 1)
            chip.SetBool(front ? "SwapForeground" : "SwapBackground", false);
        if (ends)
            chip.SetOrderInLayer(0);
        break;
    }
    case Act::FallCycle:
        if (begins)
            chip.Fall(displacement(), Seconds(a), field->HasCell(s.from) ? Direction::None : DirectionOf(s.from, s.to));
        break;
    case Act::FallFinish:
        if (begins)
            chip.FinishFall();
        break;
    case Act::Teleport:
        if (begins) {
            chip.SetTrigger("Teleport Start");
            if (cells)
                cells->TeleportMoves(s.from, s.to);
        }
        if (step == 1) {
            chip.JumpTo(Local(s.to));
            chip.SetTrigger("Teleport End");
        }
        break;
    case Act::DropIntoSpot:
    case Act::MoveOnRoad:
        if (begins)
            chip.Move(displacement(), Seconds(a), s.act == Act::MoveOnRoad ? Ease::InOutSine : Ease::InQuad);
        break;
    case Act::MoveTornEdge:
        if (begins)
            chip.SetTrigger("Teleport Start");
        if (step == 1)
            chip.Move(displacement(), Seconds(a, 1));
        if (step == 2)
            chip.SetTrigger("Teleport End");
        break;
    case Act::Shuffle:
        if (step == 1)
            chip.SetBool("Shuffle", true);
        if (step == 2)
            chip.Move(displacement(), Seconds(a, 2));
        if (ends)
            chip.SetBool("Shuffle", false);
        break;
    case Act::PutTogether:
        if (begins) {
            chip.SetTrigger("PutTogether");
            chip.Move(displacement(), Seconds(a), Ease::InQuad);
        }
        if (ends)
            chip.SetActive(false);
        break;
    case Act::UpdateChip:
    case Act::CreatePassiveBooster:
        if (begins) {
            chip.Init(*this, s.chipActor->chip);
            chip.SetTrigger("CreateBonus");
            chip.PlayFX(&ChipFX::createBonus);
        }
        break;
    case Act::BreakBarrier: {
        Barrier left(s.number > 0 ? BarrierType::Ice : BarrierType::None, s.number);
        if (begins)
            chip.BreakBarrier(left);
        if (ends && s.number < 1)
            chip.DropBarrier();
        break;
    }
    case Act::Dismiss:
        if (begins) {
            chip.SetTrigger("Dismiss");
            chip.PlayFX(&ChipFX::dismiss);
        }
        break;
    case Act::DismissSilently:
        if (begins)
            chip.SetActive(false);
        break;
    case Act::DismissGoal:
        if (begins)
            chip.SetTrigger("DismissGoal");
        if (ends)
            chip.SetActive(false);
        break;
    case Act::SeekerTarget:
        if (begins)
            chip.PlayFX(&ChipFX::seekerTarget);
        break;
    case Act::ActivateColorBomb:
        if (begins) {
            chip.SetBool("BombActivate", true);
            chip.PlayFX(&ChipFX::activatedColorBomb);
        }
        break;
    case Act::AffectByColorBomb:
        if (begins) {
            chip.SetBool("AffectByColorBomb", true);
            chip.PlayFX(&ChipFX::affectByColorBomb);
            chip.PlayFX(&ChipFX::bonusPending);
        }
        break;
    case Act::NegativeReaction:
        if (begins)
            chip.SetTrigger("Negative");
        break;
    default: break;
    }
}

}
