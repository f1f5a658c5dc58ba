#include "match3/view/Onlookers.h"
#include "match3/view/FieldView.h"
#include "match3/view/Orders.h"

namespace Bramblewick::Match3::View {

using namespace Engine;

void Onlookers::Place(const Field& field) {
    for (auto& animal : animals) if (animal.object) animal.object->Destroy();
    animals.clear();
    ++level;
    for (bool left : {true, false}) {
        // Both columns at the side must be free at the top; the animal stands on the lower of their ledges.
        int outer = left ? 0 : field.Size().y - 1, inner = left ? 1 : outer - 1;
        auto top = [&](int column) { int row = 0; while (row < field.Size().x && !field.HasCell({row, column})) ++row; return row; };
        int ledge = top(outer), beside = top(inner);
        if (std::min(ledge, beside) < 1 || ledge >= field.Size().x) continue;
        auto foot = view->Grid().FieldToLocal({ledge, outer}) + Vec3(0, FieldGrid::CELL_SIZE / 2 + 0.09f, 0);
        float inwards = left ? 1 : -1;
        foot.x += inwards * (beside >= ledge ? 0.25f : -0.05f);
        Add(foot, left, float(ledge) * FieldGrid::CELL_SIZE + 0.3f);           // there is sky above the field, too
    }
}

void Onlookers::Add(Vec3 foot, bool left, float room) {
    auto* animal = world().scenes.Create("Animal", &object());
    auto* picture = animal->AddComponent<SpriteRenderer>();
    picture->sprite = "scene/" + kinds[std::size_t(level * 2 + !left) % kinds.size()];
    picture->order = Order::tray + 5;
    picture->flipX = left;                      // all look left by themselves: towards the field
    animal->SetLocalPosition(foot);
    float fits = size;
    if (auto& sprite = picture->sprite.Get(world()); sprite && sprite->height > 0) fits = std::min(size, room * sprite->pixelsPerUnit / sprite->height);
    animal->SetLocalScale(Vec3(fits));
    Tween::ScaleBy(*animal, Vec3(-0.007f, 0.02f, 0) * fits, 1.2f).Eased(Ease::InOutSine).Looped(-1, Tween::Loop::Yoyo).Delayed(left ? 0 : 0.5f);
    animals.push_back({animal});
}

void Onlookers::Cheer(int hops) {
    double now = world().scheduler.Now();
    for (std::size_t i = 0; i < animals.size(); ++i) {
        auto& animal = animals[i];
        if (!animal.object || now < animal.restsAt) continue;
        animal.restsAt = now + hops * 0.4 + 0.8;
        StartRoutine(Hop(animal.object, hops, 0.08f * float(i)));
    }
}

Routine Onlookers::Hop(Ptr<SceneObject> animal, int hops, float delay) {
    co_await Seconds{delay};
    for (int i = 0; i < hops && animal; ++i) {
        float high = 0.25f;
        Tween::MoveBy(*animal, {0, high, 0}, 0.16f).Eased(Ease::OutQuad);
        if (i == 0 && hops > 1) view->Constructor().PlayEffect("match3/fx/Heart", animal->localPosition() + Vec3(0, 0.8f, 0));
        co_await Seconds{0.16f};
        if (!animal) co_return;
        Tween::MoveBy(*animal, {0, -high, 0}, 0.14f).Eased(Ease::InQuad);
        co_await Seconds{0.14f};
        if (!animal) co_return;
        auto scale = animal->localScale();
        Tween::PunchScale(*animal, Vec3(0.08f * scale.x, -0.08f * scale.y, 0), 0.1f, 0, 0);
        co_await Seconds{0.1f};
    }
}

}
