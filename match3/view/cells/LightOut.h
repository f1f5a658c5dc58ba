#pragma once
#include "engine/render/Renderer.h"
#include "framework/core/BaseBehaviour.h"

namespace Bramblewick {

// A glow that animators drive: towards white, and in front of its neighbours while there is any.
class LightOut : public BaseBehaviour {
public:
    float value = 0;                 // 0..1
    int additionalOrderInLayer = 0;  // how far it is lifted meanwhile
    std::string BrightPropName = "_Bright";
    void ResetValue() { value = startValue; }  // shown with the next frame
    void Apply();                              // at once: before the order of its renderer is restored by others
    COMPONENT(LightOut, BaseBehaviour)
    REFLECT(value, additionalOrderInLayer, BrightPropName)
protected:
    void OnAwake() override;
    void OnLateUpdate() override {
        if (value != lastValue)
            Apply();
    }

private:
    Self<Engine::SpriteRenderer> renderer{this};
    float lastValue = 0, startValue = 0;
};

}
