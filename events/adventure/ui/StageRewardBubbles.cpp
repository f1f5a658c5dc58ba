/*
 * Shows bubbles with the rewards of a stage, in two styles. Both overlays read the stage's rewards
 * from the adventure settings, build an icon for each and hand them to ShowIn. From then on the
 * bubble's hide callback is in charge of destroying the icons, so they must be made anew for each
 * showing.
 */
#include "events/adventure/ui/StageRewardBubbles.h"
#include "engine/scene/SceneManager.h"
#include "engine/ui/Canvas.h"
#include "events/adventure/AdventureSettings.h"
#include "framework/core/Tools.h"
#include "text/Strings.h"
#include "ui/Bubble.h"
#include "ui/elements/CameraUtils.h"
#include "ui/rewards/IObjectRewardProvider.h"
#include "ui/rewards/RewardItemObject.h"

namespace Bramblewick::Events {

using Engine::SceneObject;

static void ShowIn(ScreenSpaceAbstractDialog& bubble, SceneObject& anchor, const std::vector<SceneObject*>& icons) {
    // The icons are kept as Ptr and tested one by one, because an icon may be gone before the
    // bubble hides.
    Callback<> clear{&bubble, [left = std::vector<Engine::Ptr<SceneObject>>(icons.begin(), icons.end())] {
                         for (auto& icon : left)
                             if (icon)
                                 icon->Destroy();
                     }};
    bubble.CreateBuilder()
        .SetMode(BubbleMode::CustomIcon)
        .SetOwnerTransform(&anchor)
        .SetIcons(icons)
        .SetHideOnMove(true)
        .SetLifetime(5)
        .SetOnHide(std::move(clear))
        .Show();
}

void PopupRewardsOverlay::Show(int stage, std::optional<Engine::Vec2> screenPoint) {
    constexpr float room = 210;  // to each side, on the narrowest screen
    // Leaves a bubble on display alone, before any icons are made that would have no one to clear
    // them.
    if (!rewardPopup || rewardPopup->IsShowed())
        return;
    if (screenPoint) {
        auto at = CameraUtils::GetCanvasPoint(object(), *screenPoint);
        // Only x is limited: a point at x 300 is drawn in to 210, and y is taken as it is.
        object().rect()->anchoredPosition = {std::clamp(at.x, -room, room), at.y};
        Engine::Canvas::Of(object())->Layout();  // else it would move under the bubble, which hides then
    }
    std::vector<SceneObject*> icons;
    for (auto& reward : eventSettings->GetRewardsForStage(stage))
        icons.push_back(rewards->CreateRewardItemObjectWithGlow(reward, false));
    ShowIn(*rewardPopup, object(), icons);
}

// Switches both widgets on again, since Hide disables them and not the object.
void StageRewardPopupElementBehaviour::Show(const Engine::SpriteRef& sprite, const std::string& message) {
    image->SetEnabled(true);
    text->SetEnabled(true);
    image->sprite = sprite;
    text->SetText(message);
}

void StageRewardPopupElementBehaviour::Hide() {
    image->SetEnabled(false);
    text->SetEnabled(false);
}

void PopupOverlay::Show(int stage) {
    if (!rewardPopup)
        return;
    std::vector<SceneObject*> icons;
    for (auto& reward : eventSettings->GetRewardsForStage(stage))
        icons.push_back(Element(reward));
    ShowIn(*rewardPopup, object(), icons);
}

// Copies the template that fits the kind of reward and fills it in. The caller must pass the
// result on to ShowIn, or nothing here destroys it.
SceneObject* PopupOverlay::Element(const RewardItem& reward) {
    bool isTime = reward.Type == ItemType::InfinityHeart;
    auto& source = isTime ? livesTemplate : reward.Type == ItemType::Coin ? coinsTemplate : rewardTemplate;
    auto* made = world().scenes.Instantiate(source->object());
    // The copy is switched on explicitly, so the template itself can stay inactive in the scene.
    made->SetActive(true);
    made->GetComponent<StageRewardPopupElementBehaviour>()->Show(itemGraphicsSettings->Item(reward.Type),
        isTime ? Tools::GetTimeString(Strings::Of(world()), std::chrono::seconds(reward.Count), true)
               : std::to_string(reward.Count));
    return made;
}

Engine::SpriteRef AdventureRewardGraphicsSettings::Item(ItemType type) const {
    auto found = std::ranges::find(rewardPopupEntries, type, &Entry::type);
    return found == rewardPopupEntries.end() ? Engine::SpriteRef() : found->icon;
}

}
