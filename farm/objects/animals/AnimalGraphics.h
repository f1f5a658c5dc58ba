#pragma once
#include "engine/anim/Tween.h"
#include "farm/figures/Figure.h"
#include "farm/objects/animals/MaterialManager.h"
#include "farm/world/AnimalSettings.h"
#include "farm/world/FarmRecords.h"
#include "framework/core/BaseBehaviour.h"
#include "framework/core/Callback.h"
#include "framework/core/Reference.h"

namespace Bramblewick {
namespace SceneObjectPooling {
class SceneObjectPool;
}
namespace Farm::Animals {
class AnimalAnimator;
}
}

namespace Bramblewick::Farm::MapObjects::Animals {

// Components below an animal implement these to fade together with it.
struct AnimalFadeInHandler {
    virtual void OnAnimalFadingIn(bool instantly) = 0;
};
struct AnimalFadeOutHandler {
    virtual void OnAnimalFadingOut(bool instantly) = 0;
};

// The body of an animal of one kind and age, with what it may wear. Bodies are pooled: an animal gets another one when
// it grows. Its object faces the camera, so that places on it lie in the picture.
class AnimalGraphics : public BaseBehaviour {
public:
    static constexpr float FADE_TIME = 0.5f, FADE_INSTANT_TIME = 0.01f;
    static constexpr const char* HIGHLIGHT_FACTOR_PROP_NAME = "_HighlightFactor";

    struct AccessoryData {
        std::string Name;
        std::vector<Engine::Link<Engine::SceneObject>> Objects;  // each with a renderer
        bool IsSelectable = true;                                // by the player
        REFLECT(Name, Objects, IsSelectable)
    };
    struct SlotData {  // a place for something else: food, a ball, a sleeper's dreams
        std::string Name;
        std::string FigureSlot;        // from where it counts; none: the foot
        Engine::Vec3 Offset{0, 0, 0};  // in heights of the animal
        REFLECT(Name, FigureSlot, Offset)
    };

    // For the animal's kind and level, from the pool if one is idle there.
    static AnimalGraphics* Generate(const Info::AnimalInfo& info,
        const Settings::FarmAnimalSettingsItem::Level& levelData, SceneObjectPooling::SceneObjectPool& pool,
        Engine::SceneObject* parent);
    void InitGraphics(const Info::AnimalInfo& info, const Settings::FarmAnimalSettingsItem::Level& levelData);
    void Activate();  // standing, at rest
    // Back to the pool; forget: there will be no other animal of this kind and age soon.
    void Dispose(SceneObjectPooling::SceneObjectPool& pool, bool forget);

    void SetMaterial(Engine::MaterialPtr material);
    void SetTextures(const std::string& look);  // its coat: a look of the figures

    // ---- what it wears ----
    void SetAccessory(const std::string& key);  // empty: that of its age; one that it doesn't have: none
    void ActivateAccessory(const std::string& key, bool activate);
    const std::vector<std::string>& SelectableAccessories();
    bool HasAccessory() const { return !accessories.empty(); }
    std::vector<Engine::Renderer*> AccessoryRenderers() const;  // of the one that it wears
    void SetAccessoryMaterial(Engine::MaterialPtr material);
    void SetAccessoriesTransparent();
    void SetAccessoriesOpaque();
    void ActivateAccessoryHighlight();
    void FadeOutAccessoryHighlight(float delay, float fadeOutTime);

    // ---- a fade that is interrupted never calls back ----
    void FadeIn(bool instantly, Callback<> onComplete = {});
    void FadeOut(bool instantly, Callback<> onComplete = {});
    static float GetFadeTime(bool instantly) { return instantly ? FADE_INSTANT_TIME : FADE_TIME; }
    void DoFade(float target, float duration, std::function<void()> onComplete);
    void StopFadings();

    // In the world. Without such a slot: the animal's foot.
    Engine::Vec3 GetSlotPosition(const std::string& key) const;
    Engine::Vec3 GetRandomSlotPosition(const std::string& key) const;  // one of those whose name holds the key

    bool HasRenderer() const { return bool(animalMeshRenderer); }
    Figure* AnimalMeshRenderer() const { return animalMeshRenderer.get(); }
    Engine::SceneObject& HeadBone() const { return headBone ? *headBone : object(); }
    Farm::Animals::AnimalAnimator* AnimalAnimator() const;
    const std::vector<SlotData>& Slots() const { return slots; }

    COMPONENT(AnimalGraphics, BaseBehaviour)
    REFLECT(animalMeshRenderer, headBone, accessories, slots)
protected:
    void OnUpdate() override;

private:
    std::vector<Engine::Renderer*> SeenRenderers() const;

    Engine::Link<Figure> animalMeshRenderer{this};
    Engine::Link<Engine::SceneObject> headBone{this};
    std::vector<AccessoryData> accessories;
    std::vector<SlotData> slots;
    Reference<IAnimalRenderManager> renderManager{this};

    std::vector<std::string> accessoryIds;
    const AccessoryData* currentAccessoryData = nullptr;
    std::string usualAccessoryKey, currentAccessoryKey;  // the first: of its age, until one is chosen
    Engine::Tween fading;
    Engine::RoutineHandle fadingAction;
    std::vector<Engine::Ptr<Engine::Renderer>> nonHighlightAccessories;  // they had the plain material before the fade
};

}
