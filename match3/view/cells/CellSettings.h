#pragma once
#include "engine/assets/Sprite.h"
#include "framework/core/BaseSettingsAsset.h"
#include "match3/model/Cell.h"

// How the things in and between the cells look: assets/resources/View/CellSettings.json. Of several entries for the
// same thing the first holds. Templates are named by their paths.
namespace Bramblewick::Match3::View {

// Which other spots stand around a spot in the water. Combinations are entries of their own.
enum class PortalViewNeighborStatus : std::uint8_t {
    None = 0,
    NoLower = 1,
    NoUpper = 2,
    Lower = 4,
    Side = 8,
    Upper = 16
};
ENUM(PortalViewNeighborStatus, None, NoLower, NoUpper, Lower, Side, Upper)

class CellSettings : public BaseSettingsAsset {
public:
    struct CrashTileInfo {
        CrashTileType type{};
        std::string sceneObject;
        REFLECT(type, sceneObject)
        RENAMED(sceneObject, "template")
    };
    struct BlockerInfo {
        BlockerType type{};
        std::string sceneObject;
        REFLECT(type, sceneObject)
        RENAMED(sceneObject, "template")
    };
    struct BarrelPair {
        int StageValue = 1;
        ContainerType type{};
        std::string sceneObject;
        REFLECT(StageValue, type, sceneObject)
        RENAMED(sceneObject, "template")
    };
    struct BarrelCover {
        ChipType chipType{};
        SpriteRef sprite;
        REFLECT(chipType, sprite)
    };
    struct ObstacleInfo {
        int value = 1;
        std::string sceneObject, fx;
        REFLECT(value, sceneObject, fx)
        RENAMED(sceneObject, "template")
    };
    struct ObstacleSprite {
        int value = 1;
        Direction direction{};
        SpriteRef sprite, inverseSprite;
        REFLECT(value, direction, sprite, inverseSprite)
    };
    struct WaterSpotSprite {
        PortalViewNeighborStatus type{};
        SpriteRef sprite;
        REFLECT(type, sprite)
    };
    struct ColorBoxData {
        ChipType colorType{};
        Color color;
        REFLECT(colorType, color)
    };

    std::vector<CrashTileInfo> crashTileTemplates;
    std::vector<BlockerInfo> blockerTemplates;
    std::vector<BarrelPair> containers;
    std::vector<BarrelCover> barrelCover;
    std::vector<ObstacleInfo> obstacleTemplates;
    std::vector<ObstacleSprite> obstacleSprites;
    std::vector<WaterSpotSprite> waterSpotSprites;
    std::vector<ColorBoxData> colorBoxData;
    REFLECT(crashTileTemplates, blockerTemplates, containers, barrelCover, obstacleTemplates, obstacleSprites,
        waterSpotSprites, colorBoxData)

    // nullptr: it isn't drawn.
    const std::string* GetCrashTile(const CrashTile& tile) const;
    const std::string* GetBlocker(const Blocker& blocker) const;
    const std::string* GetContainer(const Container& container) const;
    // These throw when there is no entry.
    const SpriteRef& GetBarrelCover(ChipType chipType) const;
    const std::string& GetObstacleTemplate(const Obstacle& obstacle) const { return GetObstacle(obstacle).sceneObject; }
    const std::string& GetObstacleFX(const Obstacle& obstacle) const { return GetObstacle(obstacle).fx; }  // or empty
    const SpriteRef& GetObstacleSprite(const Obstacle& obstacle) const;

    Color GetColorBoxColor(ChipType type) const;                          // white when not listed
    SpriteRef GetWaterSpotSprite(PortalViewNeighborStatus status) const;  // perhaps none
private:
    const ObstacleInfo& GetObstacle(const Obstacle& obstacle) const;
};

}
