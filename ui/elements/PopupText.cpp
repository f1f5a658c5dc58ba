#include "ui/elements/PopupText.h"
#include "engine/anim/Tween.h"
#include "framework/core/Check.h"
#include "ui/elements/CameraUtils.h"

namespace Bramblewick {

using namespace Engine;

void PopupText::Show(World& world, SceneObjectPool& pool, const PopupData& data) {
    auto* source = world.scenes.FindTemplate("ui/PopupText");
    Check::NotNull(source, "There is no template for texts that rise");
    auto* over = world.scenes.FindWithTag("ContainerItemRewards");  // where rewards fly: panels lie lower
    auto& canvas = over ? *over : CameraUtils::MainCanvas(world).object();
    auto* popup = pool.Get<PopupText>("popup_text", *source, &canvas);
    auto placed = data;
    placed.position = Canvas::ToCanvas(canvas, data.position);
    popup->Show(placed);
}

void PopupText::OnAwake() { startStyle = text->style; }

void PopupText::Show(const PopupData& data) {
    constexpr float rise = 100;  // canvas units
    float time = data.time.value_or(2);
    float delay = data.delay.value_or(0.5f);

    Tween::KillAll(object());
    Tween::KillAll(*text);
    text->SetText(data.text);
    text->style = startStyle;
    text->style.color = data.textColor.value_or(startStyle.color);
    text->style.outlineColor = data.outlineColor.value_or(startStyle.outlineColor);
    if (data.fontSize)
        text->style.size = float(*data.fontSize);
    text->color = {};

    object().SetLocalPosition({data.position, 0});
    Tween::LocalMoveY(object(), data.position.y + rise, time).Eased(Ease::Linear).RealTime().OnComplete(this, [this] {
        objectPool->Put(object());
    });
    Tween::To(text.get(), text->color.a, 0.0f, std::max(0.0f, time - delay))
        .Eased(Ease::Linear)
        .Delayed(delay)
        .RealTime();
}

}
