#include "tutorial/Match3MovesBlock.h"
#include "engine/scene/SceneManager.h"
#include "match3/view/hud/Goals.h"
#include "text/Strings.h"
#include "tutorial/FarmTutorialPanel.h"

namespace Bramblewick::Tutorial {

using Triggers::BlockStatus;

void Match3MovesBlock::CheckTriggersImpl() {
    if (!triggerSystem->IsTriggerReady(BlockId))
        return;
    triggerSystem->ChangeBlockStatus(BlockId, BlockStatus::IN_PROGRESS);
    ShowEmptyPanel();
    DoAfterDelay(DefaultMatchStartDelay, [this] { ShowMoves(); });
    // Learnt already: whoever leaves the level now needn't see it again.
    triggerSystem->DisposeTrigger(BlockId);
    triggerSystem->ChangeBlockStatus(BlockId, BlockStatus::FINISHED);
}

void Match3MovesBlock::ShowMoves() {
    tutorialPanel().Hide(false);
    auto* counter = world().scenes.FindComponent<Match3::View::MovesCounter>();
    tutorialPanel()
        .CreateBuilder()
        .PointAt(counter ? &counter->object() : nullptr, "the counter of moves", ZoneMode::None, FlashLightType::Circle)
        .SetText(Strings::Of(world()).Get(BlockId))
        .SetPopupPosition(ScreenCenter())
        .SetCloseOnClick(true)
        .Show();
}

}
