/*
 * Declares an icon that turns pointer drags into events for whoever runs the interaction.
 * Listeners follow it through PointDown, DragStarted, Drag and DragFinished; InteractionComplete
 * then raises PointUp and moves the icon back. Apart from that, ShowInteractionObject and
 * HideInteractionObject swap between the flat icon and the 3D object.
 */
#pragma once
#include "engine/anim/Tween.h"
#include "engine/input/Pointer.h"
#include "engine/render/Particles.h"
#include "engine/ui/Widgets.h"
#include "framework/core/BaseBehaviour.h"
#include "framework/core/Callback.h"

namespace Bramblewick::Farm::UI {

// An icon that a finger pulls along, with the thing that it stands for. It tells of everything and decides nothing.
class AnimalInteractionIcon : public BaseBehaviour,
                              public Engine::IBeginDrag,
                              public Engine::IDrag,
                              public Engine::IEndDrag {
public:
    enum class InteractionType { Drag, Drop };
    // PointDown comes just before DragStarted, both at the start of a drag and not at the mere
    // touch. Drag comes after the icon has moved.
    Engine::Event<AnimalInteractionIcon&> DragStarted, Drag, PointDown;
    Engine::Event<AnimalInteractionIcon&, Engine::PointerEvent&> DragFinished;
    Engine::Event<AnimalInteractionIcon&, float> PointUp;  // with the seconds until it is back

    const Engine::SpriteRef& PanelImage() const { return panelImage; }
    void ShowInteractionObject(float time, Callback<> onComplete);
    void HideInteractionObject(float time) { ScaleObject(0, time, {}); }
    // Home is the anchored position 0,0, reached in 0.1 seconds after a success and in 0.8
    // otherwise.
    void InteractionComplete(bool state);  // flies home: fast after a success
    void SetHighlighting(bool highlighted);
    void SetState(bool enabled) { SetEnabled(enabled); }

    void OnBeginDrag(Engine::PointerEvent& event) override;
    void OnDrag(Engine::PointerEvent& event) override;
    void OnEndDrag(Engine::PointerEvent& event) override;
    COMPONENT(AnimalInteractionIcon, BaseBehaviour, Engine::IBeginDrag, Engine::IDrag, Engine::IEndDrag)
    REFLECT(graphics, enableIcon, disableIcon, object3d, particles, panelImage)
protected:
    void OnAwake() override;

private:
    void ScaleObject(float scale, float time, Callback<> onComplete);
    void SetGraphics(Engine::Color color);
    std::vector<Engine::Link<Engine::Graphic>> graphics;
    Engine::Link<Engine::SceneObject> enableIcon{this}, disableIcon{this}, object3d{this};
    // May be empty; then a drag runs without particles.
    Engine::Link<Engine::ParticleSystem> particles{this};
    Engine::SpriteRef panelImage;
    bool isDragging = false;
    Engine::Tween interactionObjectTweener, highlightTweener;
};

}
