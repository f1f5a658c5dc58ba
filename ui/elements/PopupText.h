#pragma once
#include "engine/ui/Widgets.h"
#include "framework/core/BaseBehaviour.h"
#include "framework/core/SceneObjectPool.h"
#include "ui/elements/PopupData.h"

namespace Bramblewick {

// A line of text that rises over the interface and fades:
//     uiManager->ShowTextPopup({.text = words, .position = place});
class PopupText : public BaseBehaviour {
public:
    using PopupData = Bramblewick::PopupData;
    static void Show(Engine::World& world, SceneObjectPool& pool, const PopupData& data);
    COMPONENT(PopupText, BaseBehaviour)
protected:
    void OnAwake() override;

private:
    void Show(const PopupData& data);  // its position on the canvas
    Engine::Self<Engine::Text> text{this};
    Engine::Dependency<SceneObjectPool> objectPool{this};
    Engine::TextStyle startStyle;
};

}
