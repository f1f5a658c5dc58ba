#include "match3/view/Background.h"
#include "engine/anim/Tween.h"
#include "engine/render/Camera.h"
#include "engine/render/Screen.h"
#include "match3/view/MatchLevel.h"

namespace Bramblewick::Match3::View {

std::string Match3BackgroundSettings::GetBackgroundInfo(std::string_view type, int level) const {
    auto config = std::ranges::find(configList, type, &Match3BackConfig::type);
    if (config == configList.end())
        config = std::ranges::find(configList, "", &Match3BackConfig::type);
    if (config == configList.end())
        return {};
    for (auto& e : config->entries)
        if (e.level == level && !e.imageKey.empty())
            return e.imageKey;
    return config->defaultImageKey;
}

bool Match3BackgroundSettings::HasLake(std::string_view type, int level) const {
    return std::find(lakes.begin(), lakes.end(), GetBackgroundInfo(type, level)) != lakes.end();
}

void BackgroundBehaviour::OnAwake() {
    Screen::Of(world()).onResized.Add(this, [this] { Cover(); });
}

void BackgroundBehaviour::Initialize() {
    auto* level = world().scenes.FindComponent<MatchLevel>();
    auto image = backConfig->GetBackgroundInfo(level ? level->Skin() : "", level ? level->Number() : 1);
    picture->SetEnabled(!image.empty());
    picture->sprite = image;
    Cover();
}

void BackgroundBehaviour::Cover() {
    auto* camera = Camera::Main(world());
    auto size = picture->Size();
    if (!camera || size.x <= 0 || size.y <= 0)
        return;
    float height = camera->orthographicSize * 2, width = height * camera->Aspect();
    const float scale = std::max(width / size.x, height / size.y);
    // Of a wide view's picture the middle shows, but a lake rises until it lies below the two dogs. In the widest views
    // its picture is pressed flatter, or the wood behind it would be cut off at its trunks.
    constexpr float lakeInPicture = 0.27f, woodInPicture = 0.73f, lakeInView = 0.19f;  // upper ends, in heights
    const bool hasLake = std::ranges::count(backConfig->lakes, picture->sprite.Name()) > 0;
    const float flattest = height * (1 - lakeInView) / (woodInPicture - lakeInPicture) / size.y;
    const float scaleY = hasLake ? std::min(scale, flattest) : scale;
    object().SetLocalScale({scale, scaleY, 1});
    const float hidden = (size.y * scaleY - height) / 2, seen = lakeInPicture * size.y * scaleY - hidden;
    object().SetLocalPosition({0, hasLake ? std::clamp(lakeInView * height - seen, 0.0f, hidden) : 0, 0});
}

void FieldShakeController::DoPositionShake(const PositionShakeParams& p) {
    for (auto* target : targets)
        Tween::ShakePosition(target->object(), p.Strength, p.Duration, p.Vibrato, p.Randomness).Eased(p.Ease);
}

}
