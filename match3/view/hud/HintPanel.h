#pragma once
#include "engine/ui/Widgets.h"
#include "framework/core/BaseBehaviour.h"
#include "framework/core/Reference.h"
#include "match3/model/Chip.h"

namespace Bramblewick::Match3::View {

class FieldView;

// A bubble that says something short, or shows a chip, for a few seconds.
class HintPanel : public BaseBehaviour {
public:
    enum class HintShowState { Nothing, Text, Image };
    void Show(HintShowState newState, bool forcely = false);  // one that shows already stays as it is
    void Hide();
    void ShowBoosterTextHint() { ShowTextHint("match3_hint_booster"); }
    void ShowRetryBoosterHint() { ShowTextHint("match3_retry_hint"); }
    void ShowTextHint(const std::string& key, bool stays = false);  // stays: until it is hidden
    void ShowChipHint(BaseChip chip);
    void ShowChipHint(const Engine::SpriteRef& sprite);

    COMPONENT(HintPanel, BaseBehaviour)
    REFLECT(objBubble, textHint, imageHint)
protected:
    void OnAwake() override;

private:
    void HideLater();
    Reference<FieldView> viewCtrl{this};
    Engine::Link<Engine::SceneObject> objBubble{this};
    Engine::Link<Engine::Text> textHint{this};
    Engine::Link<Engine::Image> imageHint{this};
    HintShowState state = HintShowState::Nothing;
    RoutineHandle hiding;  // of the hint that shows
};

}
