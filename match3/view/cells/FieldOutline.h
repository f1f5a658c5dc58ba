#pragma once
#include "engine/assets/Sprite.h"
#include "framework/core/BaseSettingsAsset.h"
#include "match3/model/GridField.h"

namespace Bramblewick::Match3 {
class Field;
}

// The border around the cells, and around ponds and rivers among them. Each position is cut into quarters; a quarter's
// piece depends on which of its neighbours lie in another zone.
namespace Bramblewick::Match3::View {

enum class CellOutlineZone : std::uint8_t {
    None,    // a cell
    Inside,  // an enclosed hole
    Water,   // a road
    Outside
};
ENUM(CellOutlineZone, None, Inside, Water, Outside)

enum class CellOutlineType : std::uint8_t {
    None,
    AngleToSide,
    OuterToSide,
    OuterToAngle,  // sides beside a corner
    Side,
    Angle,  // the zone ends on both sides
    Outer   // only the diagonal neighbour differs
};

struct CellOutlineData {
    CellOutlineType type = CellOutlineType::None;
    Point direction;       // where the other zone lies; of a side beside a corner: the corner's
    Point transDirection;  // of those: along which axis it meets the corner
    CellOutlineZone position = CellOutlineZone::None;  // its own zone
    bool isSide() const { return type == CellOutlineType::Side; }
    bool isAngle() const { return type == CellOutlineType::Angle; }
    bool isOuter() const { return type == CellOutlineType::Outer; }
    bool operator==(const CellOutlineData&) const = default;
    // A side as it is between these neighbours.
    static CellOutlineData ConvertSideToTransition(CellOutlineData current, const CellOutlineData& left,
        const CellOutlineData& right, const CellOutlineData& down, const CellOutlineData& up);
};

struct CellOutline {
    Point position;    // may lie one outside the field
    Point offset;      // its quarter: (-1, -1) is the upper left one
    SpriteRef sprite;  // perhaps none
};

// One border in all its pieces. They are named for the side on which the other zone lies.
struct OutlineSet {
    using S = SpriteRef;
    S up, down, left, right;
    S upLeft, upRight, downLeft, downRight;
    S upLeftOuter, upRightOuter, downLeftOuter, downRightOuter;
    S upLeftRight, upLeftDown, upRightLeft, upRightDown, downLeftRight, downLeftUp, downRightLeft, downRightUp;
    S upLeftOuterLeft, upLeftOuterUp, upRightOuterRight, upRightOuterUp, downLeftOuterLeft, downLeftOuterDown,
        downRightOuterRight, downRightOuterDown;
    S upLeftOuterAngleLeft, upLeftOuterAngleUp, upRightOuterAngleRight, upRightOuterAngleUp, downLeftOuterAngleLeft,
        downLeftOuterAngleDown, downRightOuterAngleRight, downRightOuterAngleDown;
    REFLECT(up, down, left, right, upLeft, upRight, downLeft, downRight, upLeftOuter, upRightOuter, downLeftOuter,
        downRightOuter, upLeftRight, upLeftDown, upRightLeft, upRightDown, downLeftRight, downLeftUp, downRightLeft,
        downRightUp, upLeftOuterLeft, upLeftOuterUp, upRightOuterRight, upRightOuterUp, downLeftOuterLeft,
        downLeftOuterDown, downRightOuterRight, downRightOuterDown, upLeftOuterAngleLeft, upLeftOuterAngleUp,
        upRightOuterAngleRight, upRightOuterAngleUp, downLeftOuterAngleLeft, downLeftOuterAngleDown,
        downRightOuterAngleRight, downRightOuterAngleDown)

    // An empty one for directions that such a piece can't have.
    const SpriteRef& GetSideSprite(Point dir) const;
    const SpriteRef& GetAngleSprite(Point dir) const;
    const SpriteRef& GetOuterAngleSprite(Point dir) const;
    const SpriteRef& GetAngleToSideSprite(Point dir, Point transDir) const;
    const SpriteRef& GetOuterAngleToSideSprite(Point dir, Point transDir) const;
    const SpriteRef& GetOuterAngleToAngleSprite(Point dir, Point transDir) const;
};

// assets/resources/View/FieldOutlineSettings.json
class FieldOutlineSettings : public BaseSettingsAsset {
public:
    OutlineSet OuterSprites, InnerSprites;  // outside the field; around holes and water in it
    SpriteRef emptySprite;                  // what fills the zones below, away from their borders
    std::vector<CellOutlineZone> fillZones, bubbleZones;
    REFLECT(OuterSprites, InnerSprites, emptySprite, fillZones, bubbleZones)
    const SpriteRef& GetSprite(const CellOutlineData& quarter) const;
    const std::vector<CellOutlineZone>& GetBubbleZones() const { return bubbleZones; }
    const SpriteRef& GetEmptyRoadSprite() const { return emptySprite; }
};

struct FieldOutline {
    static std::vector<CellOutline> CalculateOutline(const Field& field, const FieldOutlineSettings& settings);
    static GridField<CellOutlineZone> MarkPoints(const Field& field);        // with one position more on every side
    static GridField<CellOutlineData> MarkOutlineTypes(const Field& field);  // the quarters of those
};

}
