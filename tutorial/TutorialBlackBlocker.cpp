#include "tutorial/TutorialBlackBlocker.h"
#include "ui/elements/CameraUtils.h"
#include <algorithm>

namespace Bramblewick::Tutorial {

using namespace Engine;

const FlashlightSpritesSettings::Entry* FlashlightSpritesSettings::GetEntry(FlashLightType type) const {
    auto found = std::ranges::find(entries, type, &Entry::key);
    return found == entries.end() ? nullptr : &*found;
}

void TutorialBlackBlocker::ChangeRect(Vec2 screenPosition, Vec2 size, float angle, FlashLightType type) {
    centerImage->ShowCells({});
    auto* entry = settings->GetEntry(type);
    centerImage->sprite = entry ? entry->sprite : SpriteRef();
    if (auto& sprite = centerImage->sprite.Get(world()); entry && sprite) {
        // A picture whose borders keep their width reaches over the light by a fixed border, others by their
        // share.
        bool sliced = sprite->border != Vec4(0);
        centerImage->type = sliced ? ImageType::Sliced : ImageType::Simple;
        if (sliced)
            size += Vec2(2 * entry->border);
        else
            size *= sprite->Size() / (sprite->Size() - Vec2(2 * entry->border));
    }
    Place(screenPosition, size, angle);
}

void TutorialBlackBlocker::ShowCells(Vec2 screenPosition, Vec2 size, const std::vector<Match3::Point>& cells) {
    centerImage->ShowCells(cells);
    Vec2 extent(centerImage->Extent().y, centerImage->Extent().x);
    Place(screenPosition, size * (extent + 1.0f) / extent, 0);
}

void TutorialBlackBlocker::Place(Vec2 screenPosition, Vec2 size, float angle) {
    auto& object = centerImage->object();
    object.rect()->anchoredPosition = CameraUtils::GetCanvasPoint(object, screenPosition);
    object.rect()->sizeDelta = size;
    object.SetLocalAngles({0, 0, angle});
}

}
