#include "ui/elements/FreePlace.h"
#include "engine/render/Screen.h"
#include "engine/scene/SceneManager.h"
#include "engine/ui/Widgets.h"
#include <algorithm>

namespace Bramblewick {

using namespace Engine;

float Overlap(const Rect& a, const Rect& b) {
    float width = std::min(a.x + a.width, b.x + b.width) - std::max(a.x, b.x);
    float height = std::min(a.y + a.height, b.y + b.height) - std::max(a.y, b.y);
    return width > 0 && height > 0 ? width * height : 0;
}

static Rect Around(Vec2 a, Vec2 b) {
    auto low = glm::min(a, b), size = glm::abs(a - b);
    return {low.x, low.y, size.x, size.y};
}

static Rect Both(const Rect& a, const Rect& b) {
    if (a.width <= 0 || a.height <= 0)
        return b;
    auto low = glm::min(Vec2(a.x, a.y), Vec2(b.x, b.y));
    auto high = glm::max(Vec2(a.x + a.width, a.y + a.height), Vec2(b.x + b.width, b.y + b.height));
    return Around(low, high);
}

static bool IsSeen(const SceneObject& object) {
    auto* group = object.GetComponent<CanvasGroup>();
    return object.ActiveSelf() && object.rect() && (!group || group->alpha > 0.05f);
}

// Of what the object itself draws; without width: nothing.
static Rect OwnPicture(const SceneObject& object) {
    if (auto* text = object.GetComponent<Text>(); text && text->IsActiveAndEnabled())
        return text->text.empty() ? Rect{} : text->Layout().Bounds();
    auto* image = object.GetComponent<Image>();
    return image && image->IsActiveAndEnabled() && image->color.a > 0.05f ? object.rect()->rect : Rect{};
}

Rect FreePlace::Drawn(const SceneObject& object) {
    auto all = OwnPicture(object);
    if (object.GetComponent<Mask>())
        return all;
    for (auto& child : object.children()) {
        if (!IsSeen(*child))
            continue;
        auto part = Drawn(*child);
        if (part.width <= 0)
            continue;
        Vec2 place(child->localPosition()), scale(child->localScale());
        all = Both(all,
            Around(
                place + scale * Vec2(part.x, part.y), place + scale * Vec2(part.x + part.width, part.y + part.height)));
    }
    return all;
}

float FreePlace::Reach(const SceneObject& object, Vec2 middle) {
    auto own = OwnPicture(object);
    float reach = own.width > 0 ? glm::distance(own.Center(), middle) + std::min(own.width, own.height) / 2 : 0;
    for (auto& child : object.children())
        if (IsSeen(*child))
            reach = std::max(reach, Reach(*child, middle - Vec2(child->localPosition())));
    return reach;
}

FreePlace::FreePlace(const SceneObject& speaker)
    : screen(Screen::Of(speaker.world()).safeArea), unit(Canvas::Of(speaker)->ScaleFactor()) {}

// ---- what is there ----

static Rect Common(const Rect& a, const Rect& b) {
    Vec2 low(std::max(a.x, b.x), std::max(a.y, b.y));
    Vec2 high(std::min(a.x + a.width, b.x + b.width), std::min(a.y + a.height, b.y + b.height));
    return {low.x, low.y, std::max(0.0f, high.x - low.x), std::max(0.0f, high.y - low.y)};
}

// area: where the object can be seen.
static void Gather(const SceneObject& object, FreePlace::Kind kind, Rect area, float most, std::vector<Rect>& things) {
    if (!IsSeen(object))
        return;
    auto onScreen = [&](const Rect& own) {  // on a canvas that is the screen
        return Around(
            Vec2(object.ToWorld({own.x, own.y, 0})), Vec2(object.ToWorld({own.x + own.width, own.y + own.height, 0})));
    };
    const bool isButton = object.GetComponent<Button>();
    auto* image = object.GetComponent<Image>();
    bool isFrame = image && image->type != ImageType::Simple && !isButton;
    bool isWanted = kind == FreePlace::Kind::Buttons ? isButton
        : kind == FreePlace::Kind::Words             ? bool(object.GetComponent<Text>())
                                                     : kind == FreePlace::Kind::Covers || !isFrame;
    auto own = !isWanted ? Rect{} : kind == FreePlace::Kind::Buttons ? FreePlace::Drawn(object) : OwnPicture(object);
    if (own.width > 0) {
        auto seen = Common(onScreen(own), area);
        if (seen.width * seen.height > 0 && seen.width * seen.height < most)
            things.push_back(seen);
    }
    if (object.GetComponent<Mask>())
        area = Common(area, onScreen(object.rect()->rect));
    for (auto& child : object.children())
        Gather(*child, kind, area, most, things);
}

std::vector<Rect> FreePlace::Things(const Canvas& but, Kind kind, int lowest) {
    std::vector<Rect> things;
    auto size = Screen::Of(but.world()).Size();
    for (auto& root : but.world().scenes.Roots())
        for (auto* other : root->GetComponentsInChildren<Canvas>())
            if (other != &but && other->IsActiveAndEnabled() && other->order >= lowest)
                Gather(other->object(), kind, {0, 0, size.x, size.y}, size.x * size.y / 6, things);  // no backgrounds
    return things;
}

// ---- where to ----

static constexpr float weight = 1000, buttonWeight = 30;  // of what is kept, and of what isn't on the screen

float FreePlace::Cost(Rect body) const {
    float hidden = weight * (body.width * body.height - Overlap(body, screen));
    for (auto& thing : kept)
        hidden += weight * Overlap(body, thing);
    for (auto& thing : touched)
        hidden += buttonWeight * Overlap(body, thing);
    for (auto& thing : minded)
        hidden += Overlap(body, thing);
    return hidden / (unit * unit);
}

FreePlace::Found FreePlace::Near(Vec2 wanted, Rect body) const {
    constexpr float perUnit = 100;  // so much may be hidden rather than to go a unit further
    constexpr int steps = 48;       // over the screen, each way
    constexpr float margin = 16;    // to the screen's edge, where there is so much room
    const Vec2 room(screen.width - body.width, screen.height - body.height);
    const Vec2 off = glm::clamp(room / 2.0f, Vec2(0), Vec2(margin * unit));
    Vec2 low = Vec2(screen.x, screen.y) - Vec2(body.x, body.y) + off;
    Vec2 high = glm::max(low, low + room - 2.0f * off);
    wanted = glm::clamp(wanted, low, high);
    Found best{wanted, -1};
    auto look = [&](Vec2 place) {
        float cost = glm::distance(place, wanted) / unit * perUnit;
        if (best.cost >= 0 && cost >= best.cost)
            return;
        cost += Cost({place.x + body.x, place.y + body.y, body.width, body.height});
        if (best.cost < 0 || cost < best.cost)
            best = {place, cost};
    };
    look(wanted);
    for (int row = 0; row <= steps; ++row)
        for (int column = 0; column <= steps; ++column) {
            Vec2 place = glm::mix(low, high, Vec2(column, row) / float(steps));
            look({wanted.x, place.y});
            look(place);
        }
    return best;
}

}
