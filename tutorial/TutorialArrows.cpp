#include "tutorial/TutorialArrows.h"
#include "ui/elements/CameraUtils.h"
#include <cmath>

namespace Bramblewick::Tutorial {

using namespace Engine;

SceneObject* TutorialArrows::Find(ArrowType type) const {
    switch (type) {
    case ArrowType::None: return nullptr;
    case ArrowType::Simple: return simple.get();
    case ArrowType::Swap: return swap.get();
    case ArrowType::Arrow45: return arrow45.get();
    case ArrowType::Long: return longArrow.get();
    case ArrowType::Large: return large.get();
    }
    return nullptr;
}

void TutorialArrows::Hide() {
    rocking.Kill();
    for (auto* arrow : {&simple, &swap, &arrow45, &longArrow, &large})
        if (*arrow)
            (*arrow)->SetActive(false);
}

void TutorialArrows::Show(const TutorialBuilder& request) {
    Hide();
    auto* arrow = Find(request.ArrowType);
    if (!arrow)
        return;
    arrow->SetActive(true);
    auto& rect = *arrow->rect();
    rect.anchoredPosition = CameraUtils::GetCanvasPoint(*arrow, request.ArrowPosition);
    if (request.ArrowType == ArrowType::Long)
        rect.sizeDelta.y = request.ArrowRotation;
    else
        arrow->SetLocalAngles({0, 0, request.ArrowRotation});
    ShowText(*arrow, request);

    if (request.ArrowType != ArrowType::Simple && request.ArrowType != ArrowType::Large)
        return;
    auto angle = glm::radians(request.ArrowRotation);
    rocking = Tween::AnchoredMoveBy(*arrow, Vec2(std::cos(angle), std::sin(angle)) * 25.0f, 1)
                  .Eased(Ease::InOutSine)
                  .Looped(-1, Tween::Loop::Yoyo)
                  .RealTime();
}

// The words stay upright behind the arrow, wherever it points.
void TutorialArrows::ShowText(SceneObject& arrow, const TutorialBuilder& request) {
    auto* label = arrow.GetComponentInChildren<Text>("Text");
    if (!label)
        return;
    label->object().SetActive(request.Mode == PanelMode::ArrowOnly && !request.PopupText.empty());
    label->SetText(request.PopupText);
    constexpr float gap = 25;
    const auto words = label->Layout().Bounds();
    const float angle = glm::radians(request.ArrowRotation);
    const float half = std::abs(std::cos(angle)) * words.width / 2 + std::abs(std::sin(angle)) * words.height / 2;
    label->object().rect()->anchoredPosition.x = -arrow.rect()->sizeDelta.x / 2 - gap - half;
    label->object().SetLocalAngles({0, 0, -request.ArrowRotation});
}

}
