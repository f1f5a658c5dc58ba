#include "match3/view/cells/FieldOutline.h"
#include "match3/model/Field.h"

namespace Bramblewick::Match3::View {

using Zone = CellOutlineZone;
using Type = CellOutlineType;
using Quarters = GridField<CellOutlineData>;

// ---- Zones ----

GridField<Zone> FieldOutline::MarkPoints(const Field& field) {
    GridField<Zone> zones(field.Size() + Point{2, 2});
    auto isCell = [&](Point p) { return field.HasCell(p - Point::One); };

    std::vector<Point> open{{0, 0}};  // from outside, over everything that is no cell
    zones[{0, 0}] = Zone::Outside;
    while (!open.empty()) {
        Point p = open.back();
        open.pop_back();
        for (Point d : {Point{-1, 0}, Point{0, -1}, Point{1, 0}, Point{0, 1}}) {
            Point next = p + d;
            if (!zones.Contains(next) || zones[next] != Zone::None || isCell(next))
                continue;
            zones[next] = Zone::Outside;
            open.push_back(next);
        }
    }
    zones.ForEach([&](Point p, Zone& zone) {
        if (field.HasRoad(p - Point::One))
            zone = Zone::Water;
        else if (zone == Zone::None && !isCell(p))
            zone = Zone::Inside;
    });
    return zones;
}

// ---- Quarters ----

static CellOutlineData Classify(const GridField<Zone>& zones, Point at, Point side) {
    Zone own = zones[at];
    if (!zones.Contains(at + side))
        return {Type::None, {}, {}, own};
    bool vertical = zones[at + Point{side.x, 0}] != own, horizontal = zones[at + Point{0, side.y}] != own;
    if (vertical && horizontal)
        return {Type::Angle, side, {}, own};
    if (vertical)
        return {Type::Side, {side.x, 0}, {}, own};
    if (horizontal)
        return {Type::Side, {0, side.y}, {}, own};
    if (zones[at + side] != own)
        return {Type::Outer, side, {}, own};
    return {Type::None, {}, {}, own};
}

Quarters FieldOutline::MarkOutlineTypes(const Field& field) {
    auto zones = MarkPoints(field);
    Quarters quarters(zones.Size() * 2);
    quarters.ForEach(
        [&](Point q, CellOutlineData& data) { data = Classify(zones, q / 2, {q.x % 2 ? 1 : -1, q.y % 2 ? 1 : -1}); });

    for (int x = 1; x < quarters.Height() - 1; ++x)  // in place: left and upper ones may have been converted
        for (int y = 1; y < quarters.Width() - 1; ++y) {
            auto& q = quarters[{x, y}];
            if (q.isSide())
                q = CellOutlineData::ConvertSideToTransition(
                    q, quarters[{x, y - 1}], quarters[{x, y + 1}], quarters[{x + 1, y}], quarters[{x - 1, y}]);
        }
    return quarters;
}

CellOutlineData CellOutlineData::ConvertSideToTransition(CellOutlineData current, const CellOutlineData& left,
    const CellOutlineData& right, const CellOutlineData& down, const CellOutlineData& up) {
    auto isSidelike = [](Type t) { return t >= Type::AngleToSide && t <= Type::Side; };
    // From one kind of neighbour to another: 1 in this order, -1 in the other, 0 not at all.
    auto transit = [](const CellOutlineData& a, const CellOutlineData& b, auto&& from, auto&& to) {
        if (a.position != b.position)
            return 0;
        return from(a.type) && to(b.type) ? 1 : to(a.type) && from(b.type) ? -1 : 0;
    };
    auto is = [](Type wanted) { return [wanted](Type t) { return t == wanted; }; };

    int outerHorizontal = transit(left, right, isSidelike, is(Type::Outer)),
        outerVertical = transit(down, up, isSidelike, is(Type::Outer));
    if (outerHorizontal && outerVertical)
        (std::abs(current.direction.y) >= std::abs(current.direction.x) ? outerHorizontal : outerVertical) = 0;

    struct {
        int value;
        bool horizontal;
        Type type;
        int sign;
    } cases[] = {{transit(left, right, is(Type::Angle), is(Type::Outer)), true, Type::OuterToAngle, -1},
        {transit(down, up, is(Type::Angle), is(Type::Outer)), false, Type::OuterToAngle, -1},
        {transit(left, right, isSidelike, is(Type::Angle)), true, Type::AngleToSide, 1},
        {transit(down, up, isSidelike, is(Type::Angle)), false, Type::AngleToSide, 1},
        {outerHorizontal, true, Type::OuterToSide, -1}, {outerVertical, false, Type::OuterToSide, -1}};
    for (auto& c : cases) {
        if (!c.value)
            continue;
        auto& corner = c.horizontal ? (c.value > 0 ? right : left) : (c.value > 0 ? up : down);
        int turn = c.sign * c.value;
        return {c.type, corner.direction, c.horizontal ? Point{0, turn} : Point{turn, 0}, current.position};
    }
    return current;
}

std::vector<CellOutline> FieldOutline::CalculateOutline(const Field& field, const FieldOutlineSettings& settings) {
    std::vector<CellOutline> outline;
    auto quarters = MarkOutlineTypes(field);
    outline.reserve(std::size_t(quarters.Length()));
    quarters.ForEach([&](Point q, const CellOutlineData& data) {
        outline.push_back({q / 2 - Point::One, {q.x % 2 ? 1 : -1, q.y % 2 ? 1 : -1}, settings.GetSprite(data)});
    });
    return outline;
}

// ---- Pieces ----

static const SpriteRef nothing;

const SpriteRef& FieldOutlineSettings::GetSprite(const CellOutlineData& q) const {
    if (q.type == Type::None)
        return std::find(fillZones.begin(), fillZones.end(), q.position) != fillZones.end() ? emptySprite : nothing;
    if (q.position == Zone::None)
        return nothing;
    auto& set = q.position == Zone::Outside ? OuterSprites : InnerSprites;
    switch (q.type) {
    case Type::Side: return set.GetSideSprite(q.direction);
    case Type::Angle: return set.GetAngleSprite(q.direction);
    case Type::Outer: return set.GetOuterAngleSprite(q.direction);
    case Type::AngleToSide: return set.GetAngleToSideSprite(q.direction, q.transDirection);
    case Type::OuterToSide: return set.GetOuterAngleToSideSprite(q.direction, q.transDirection);
    case Type::OuterToAngle: return set.GetOuterAngleToAngleSprite(q.direction, q.transDirection);
    case Type::None: break;
    }
    return nothing;
}

const SpriteRef& OutlineSet::GetSideSprite(Point d) const {
    if (std::abs(d.x) == std::abs(d.y) || (d.x && d.y))
        return nothing;
    return d.x < 0 ? up : d.x > 0 ? down : d.y < 0 ? left : right;
}

static const SpriteRef& OfCorner(
    Point d, const SpriteRef& upLeft, const SpriteRef& upRight, const SpriteRef& downLeft, const SpriteRef& downRight) {
    if (std::abs(d.x) != std::abs(d.y))
        return nothing;
    return d.x < 0 ? (d.y < 0 ? upLeft : upRight) : (d.y < 0 ? downLeft : downRight);
}
static bool IsHorizontal(Point d) { return d.x == 0 && d.y != 0; }

const SpriteRef& OutlineSet::GetAngleSprite(Point d) const { return OfCorner(d, upLeft, upRight, downLeft, downRight); }
const SpriteRef& OutlineSet::GetOuterAngleSprite(Point d) const {
    return OfCorner(d, upLeftOuter, upRightOuter, downLeftOuter, downRightOuter);
}
const SpriteRef& OutlineSet::GetAngleToSideSprite(Point d, Point along) const {
    return IsHorizontal(along) ? OfCorner(d, upLeftRight, upRightLeft, downLeftRight, downRightLeft)
                               : OfCorner(d, upLeftDown, upRightDown, downLeftUp, downRightUp);
}
const SpriteRef& OutlineSet::GetOuterAngleToSideSprite(Point d, Point along) const {
    return IsHorizontal(along) ? OfCorner(d, upLeftOuterLeft, upRightOuterRight, downLeftOuterLeft, downRightOuterRight)
                               : OfCorner(d, upLeftOuterUp, upRightOuterUp, downLeftOuterDown, downRightOuterDown);
}
const SpriteRef& OutlineSet::GetOuterAngleToAngleSprite(Point d, Point along) const {
    return IsHorizontal(along)
        ? OfCorner(d, upLeftOuterAngleLeft, upRightOuterAngleRight, downLeftOuterAngleLeft, downRightOuterAngleRight)
        : OfCorner(d, upLeftOuterAngleUp, upRightOuterAngleUp, downLeftOuterAngleDown, downRightOuterAngleDown);
}

}
