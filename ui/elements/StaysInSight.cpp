#include "ui/elements/StaysInSight.h"
#include "engine/render/Screen.h"
#include "ui/elements/FreePlace.h"
#include "ui/elements/ViewHelpers.h"
#include <algorithm>

namespace Bramblewick {

using namespace Engine;

Vec2 StepAside::From(const SceneObject& bubble, Vec2 speaker) {
    constexpr double pause = 0.2;                          // seconds between two looks
    constexpr float speed = 8, width = 200, height = 220;  // of the speaker, below its bubble
    auto& clock = bubble.world().scheduler;
    auto& canvas = *Canvas::Of(bubble);
    const float unit = canvas.ScaleFactor();
    const bool isFirst = lookedAt < 0;
    if (isFirst || clock.RealNow() > lookedAt + pause) {
        lookedAt = clock.RealNow();
        wanted = {0, 0};
        if (auto size = Screen::Of(bubble.world()).Size(); Rect{0, 0, size.x, size.y}.Contains(speaker)) {
            FreePlace room(bubble);
            room.kept = FreePlace::Things(canvas, FreePlace::Kind::All, canvas.order + 1);
            room.minded = {{speaker.x - width / 2 * unit, speaker.y - height * unit, width * unit, height * unit}};
            auto drawn = FreePlace::Drawn(bubble);
            Rect body{drawn.x * unit, drawn.y * unit, drawn.width * unit, drawn.height * unit};
            wanted = (room.Near(speaker, body).place - speaker) / unit;
        }
    }
    now = isFirst ? wanted : glm::mix(now, wanted, std::min(1.0f, speed * float(clock.RealDeltaTime())));
    return now;
}

void SlideTail(SceneObject& tail, Vec2 aside) {
    auto* bubble = tail.parent()->rect();
    const float reach = std::max(0.0f, bubble->rect.width / 2 - 90);
    tail.rect()->anchoredPosition.x = std::clamp(-aside.x, -reach, reach);
}

void StaysInSight::OnLateUpdate() {
    auto* follower = GetComponent<FollowsWorld>();
    const float unit = Canvas::Of(object())->ScaleFactor();
    const Vec2 speaker = Vec2(object().WorldPosition()) - follower->canvasOffset * unit;
    follower->canvasOffset = aside.From(object(), speaker);
    follower->Follow();
    if (tail)
        SlideTail(*tail, follower->canvasOffset);
}

}
