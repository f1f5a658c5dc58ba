#include "match3/view/cells/CellSettings.h"
#include "framework/core/Check.h"

namespace Bramblewick::Match3::View {

template <class T, class F> static const T* First(const std::vector<T>& entries, F&& fits) {
    auto found = std::find_if(entries.begin(), entries.end(), fits);
    return found == entries.end() ? nullptr : &*found;
}

const std::string* CellSettings::GetCrashTile(const CrashTile& tile) const {
    auto* found = First(crashTileTemplates, [&](auto& e) { return e.type == tile.Type(); });
    return found ? &found->sceneObject : nullptr;
}
const std::string* CellSettings::GetBlocker(const Blocker& blocker) const {
    auto* found = First(blockerTemplates, [&](auto& e) { return e.type == blocker.Type(); });
    if (!found && blocker.Type() != BlockerType::None)
        Log::Error("View/CellSettings: there is no template of {0} in blockerTemplates", blocker.Type());
    return found ? &found->sceneObject : nullptr;
}
const std::string* CellSettings::GetContainer(const Container& container) const {
    auto* found =
        First(containers, [&](auto& e) { return e.type == container.Type() && e.StageValue == container.Stage(); });
    return found ? &found->sceneObject : nullptr;
}
const SpriteRef& CellSettings::GetBarrelCover(ChipType chipType) const {
    auto* found = First(barrelCover, [&](auto& e) { return e.chipType == chipType; });
    Check::NotNull(found, "Cell Settings: Barrel Cover for cover {0} is null", chipType);
    Check::True(bool(found->sprite), "There is no sprite for {0} cover", chipType);
    return found->sprite;
}
const CellSettings::ObstacleInfo& CellSettings::GetObstacle(const Obstacle& obstacle) const {
    auto* found = First(obstacleTemplates, [&](auto& e) { return e.value == obstacle.Value(); });
    Check::NotNull(found, "Cell Settings: Obstacle Template for value {0} is null", obstacle.Value());
    return *found;
}
const SpriteRef& CellSettings::GetObstacleSprite(const Obstacle& obstacle) const {
    auto* found = First(
        obstacleSprites, [&](auto& e) { return e.value == obstacle.Value() && e.direction == obstacle.Direction(); });
    Check::NotNull(found, "Cell Settings: Obstacle Sprite for value {0} is null", obstacle.Value());
    return obstacle.IsInversed() ? found->inverseSprite : found->sprite;
}
Color CellSettings::GetColorBoxColor(ChipType type) const {
    auto* found = First(colorBoxData, [&](auto& e) { return e.colorType == type; });
    return found ? found->color : Color{};
}
SpriteRef CellSettings::GetWaterSpotSprite(PortalViewNeighborStatus status) const {
    auto* found = First(waterSpotSprites, [&](auto& e) { return e.type == status; });
    return found ? found->sprite : SpriteRef{};
}

}
