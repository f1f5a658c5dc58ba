#include "tutorial/TutorialHand.h"

namespace Bramblewick::Tutorial {

using namespace Engine;

void TutorialHand::Press(bool down) {
    picture->sprite = down ? pressedSprite : openSprite;
    if (touch)
        touch->object().SetActive(down);
    trail->emitting = down;
}

void TutorialHand::Play(std::vector<Vec2> points, float seconds, float angle) {
    Stop();
    if (points.empty())
        return;
    std::vector<Vec3> way;
    for (auto& point : points)
        way.emplace_back(point, 0);
    object().SetActive(true);
    trail->object().SetActive(points.size() == 2);  // strokes to and fro would lie on one another
    object().SetLocalAngles({0, 0, angle});
    auto fade = [this](float to) { return Tween::To(picture.get(), picture->color.a, to, 0.4f).RealTime(); };
    auto begin = [this, start = way[0]] {
        Press(false);
        picture->color.a = 0;
        object().SetLocalPosition(start);
        trail->Clear();
    };
    begin();
    motion = Tween::Sequence(this)
                 .Append(fade(1))
                 .Interval(0.5f)
                 .Call(this, [this] { Press(true); })
                 .Interval(0.15f)
                 .Append(Tween::Along(object(), Path(way), seconds).Eased(Ease::InOutSine))
                 .Call(this, [this] { Press(false); })
                 .Interval(0.8f)
                 .Append(fade(0))
                 .Call(this, begin)
                 .Looped(-1)
                 .RealTime();
}

void TutorialHand::Stop() {
    motion.Kill();
    object().SetActive(false);
}

}
