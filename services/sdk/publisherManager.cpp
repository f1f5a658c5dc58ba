#include "services/sdk/publisherManager.h"
#include "engine/render/Screen.h"
#include "framework/core/Log.h"

namespace PublisherSdk {

static std::string NameOf(publisherAnchorLocation anchor) {
    static constexpr const char* names[] = {"TOP", "CENTER", "BOTTOM", "LEFT", "RIGHT"};
    return names[int(anchor)];
}

publisherRect publisherManager::createPromoButtonBounds(
    float widthPercentage, publisherAnchorLocation horizontal, publisherAnchorLocation vertical) {
    auto bounds =
        Call<std::vector<float>>("createPromoButtonBounds", widthPercentage, NameOf(horizontal), NameOf(vertical));
    if (bounds.size() < 4)
        throw NativeError("The bounds of the promo button are incomplete");
    return {bounds[0], bounds[1], bounds[2], bounds[3]};
}

void publisherManager::showPromoButtonWithPercent(
    float x, float y, float width, float height, const std::string& gameLocation) {
    for (float part : {x, y, width, height})
        if (!(part >= 0 && part <= 1))
            throw std::invalid_argument("percentages must be between 0-1");
    auto& screen = Screen::Of(world());
    auto w = float(screen.width), h = float(screen.height);
    showPromoButton({w * x, h * y, w * width, h * height}, gameLocation);
}

void publisherManager::addPolicyListener(
    const Object* listener, Handler willShowPolicies, Handler onPoliciesCompleted) {
    center->AddObserver(
        listener, publisherCommon::PUBLISHER_POLICY_LISTENER_WILLSHOWPOLICIES, std::move(willShowPolicies));
    center->AddObserver(
        listener, publisherCommon::PUBLISHER_POLICY_LISTENER_ONPOLICIESCOMPLETED, std::move(onPoliciesCompleted));
}

void publisherManager::removePolicyListener(const Object* listener) {
    static constexpr std::pair<const char*, const char*> handlers[] = {
        {"willShowPolicies", publisherCommon::PUBLISHER_POLICY_LISTENER_WILLSHOWPOLICIES},
        {"onPoliciesCompleted", publisherCommon::PUBLISHER_POLICY_LISTENER_ONPOLICIESCOMPLETED}};
    for (auto& [handler, name] : handlers) {
        if (center->HandlerSetHasObserver(listener, name))
            center->RemoveObserver(listener, name);
        else
            Lodestar::Log::Info(
                std::string("No instance of ") + handler + " in the NotificationHandlerSet for: " + name);
    }
    Call("removePolicyListener");
}

}
