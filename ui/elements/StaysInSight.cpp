/*
 * Moves a speech bubble aside when its place is taken, and slides its tail back towards the
 * speaker. StepAside takes screen pixels and returns canvas units; it searches for a place at
 * intervals and glides towards the last one found in each call between. StaysInSight feeds it once
 * a frame and has the follower apply the result.
 */
#include "ui/elements/StaysInSight.h"
#include "engine/render/Screen.h"
#include "ui/elements/FreePlace.h"
#include "ui/elements/ViewHelpers.h"
#include <algorithm>

namespace Bramblewick {

using namespace Engine;

Vec2 StepAside::From(const SceneObject& bubble, Vec2 speaker, Vec2 feet) {
    constexpr double pause = 0.2;                          // seconds between two looks
    constexpr float speed = 8, width = 300, height = 220;  // of the speaker, below its bubble; larger in a close-up
    constexpr float frame = 24;                            // of a bubble, outside its rectangle
    auto& clock = bubble.world().scheduler;
    auto& canvas = *Canvas::Of(bubble);
    const float unit = canvas.ScaleFactor();
    const bool isFirst = lookedAt < 0;
    if (isFirst || clock.RealNow() > lookedAt + pause) {
        lookedAt = clock.RealNow();
        // Stays so when neither head nor feet are on the screen: the bubble glides back over its
        // speaker.
        wanted = {0, 0};
        auto screen = Screen::Of(bubble.world()).Size();
        auto isSeen = [&](Vec2 part) { return Rect{0, 0, screen.x, screen.y}.Contains(part); };
        if (isSeen(speaker) || isSeen(feet)) {
            FreePlace room(bubble);
            room.kept = FreePlace::Things(canvas, FreePlace::Kind::Covers, canvas.order + 1);
            // At least 220 units are kept free below the head. With a unit of 2 and the head at
            // 1000, feet at 700 give 560, feet at 300 give 300.
            const float bottom = std::min(feet.y, speaker.y - height * unit);
            room.minded = {{speaker.x - width / 2 * unit, bottom, width * unit, speaker.y - bottom}};
            auto& own = bubble.rect()->rect;  // not what is drawn of it: it may just be growing in
            Rect body{
                (own.x - frame) * unit, own.y * unit, (own.width + 2 * frame) * unit, (own.height + frame) * unit};
            wanted = (room.Near(speaker, body).place - speaker) / unit;
        }
    }
    // The cap keeps a long frame from overshooting: 0.2 s would give a share of 1.6.
    now = isFirst ? wanted : glm::mix(now, wanted, std::min(1.0f, speed * float(clock.RealDeltaTime())));
    return now;
}

void SlideTail(SceneObject& tail, Vec2 aside) {
    auto* bubble = tail.parent()->rect();
    // A bubble 400 wide lets the tail move 110 either way; one of 180 or less keeps it in the
    // middle.
    const float reach = std::max(0.0f, bubble->rect.width / 2 - 90);
    tail.rect()->anchoredPosition.x = std::clamp(-aside.x, -reach, reach);
}

void StaysInSight::OnLateUpdate() {
    auto* follower = GetComponent<FollowsWorld>();
    const float unit = Canvas::Of(object())->ScaleFactor();
    // The position still holds the last offset. Without taking it off, each frame would add to the
    // one before.
    const Vec2 speaker = Vec2(object().WorldPosition()) - follower->canvasOffset * unit;
    follower->canvasOffset = aside.From(object(), speaker, speaker);
    follower->Follow();
    if (tail)
        SlideTail(*tail, follower->canvasOffset);
}

}
