#pragma once
#include "engine/render/Camera.h"
#include "engine/render/Particles.h"
#include "engine/render/Renderer.h"
#include "framework/core/Names.h"
#include <initializer_list>

// What game views do often with pictures, effects and places.
namespace Bramblewick::Extensions {

// ---- a renderer's own values, which leave its material alone; a blank name means "_Color" or "_MainTex" ----
void SetColor(Renderer& renderer, std::string_view property, Color color);
inline void SetColor(Renderer& renderer, Color color) { SetColor(renderer, {}, color); }
void SetAlpha(Renderer& renderer, std::string_view property, float alpha);  // of the colour that is set
inline void SetAlpha(Renderer& renderer, float alpha) { SetAlpha(renderer, {}, alpha); }
void SetFloat(Renderer& renderer, std::string_view property, float value);
void SetTexture(Renderer& renderer, std::string_view property, SpritePtr texture);
inline void SetTexture(Renderer& renderer, SpritePtr texture) { SetTexture(renderer, {}, std::move(texture)); }
template <class F> void TweakPropertyBlock(Renderer& renderer, F&& tweak) { renderer.Tweak(std::forward<F>(tweak)); }

// ---- effects ----
// Switches the effect on and plays it; after the time onComplete runs and the effect stays on or is switched off. The
// behaviour waits for it: when it ends or is deactivated, neither happens.
void PlaySwitching(ParticleSystem& effect, Component& behaviour, float time, bool needDisable,
    const std::function<void()>& onStart = {}, std::function<void()> onComplete = {});
// For as long as it lasts. A looping effect is left alone.
void PlayAutoSwitching(ParticleSystem& effect, Component& behaviour, const std::function<void()>& onStart = {},
    std::function<void()> onComplete = {});
float GetFXDuration(const SceneObject& object);  // of the longest active effect in it; 0: none

// Whether the camera draws the object's layer; by default the main one.
bool IsVisibleByCamera(const SceneObject& object, const Camera& camera);
bool IsVisibleByCamera(const SceneObject& object);
inline bool IsVisibleByCamera(const Component& component) { return IsVisibleByCamera(component.object()); }

Rect GetTextCoord(const Sprite& sprite);  // its rectangle in the texture, in shares of the texture's size

// ---- trees ----
std::vector<SceneObject*> GetChildren(const SceneObject& object);
void DestroyChildren(SceneObject& object);  // off at once, gone at the end of the frame

// ---- vectors ----
inline bool ApproximatelyEquals(Vec3 a, Vec3 b, float approximation) { return glm::distance(a, b) <= approximation; }
inline bool ApproximatelyEqualsByX(Vec3 a, Vec3 b, float approximation) { return std::abs(a.x - b.x) <= approximation; }
inline bool ApproximatelyEqualsByY(Vec3 a, Vec3 b, float approximation) { return std::abs(a.y - b.y) <= approximation; }
inline bool ApproximatelyEqualsByZ(Vec3 a, Vec3 b, float approximation) { return std::abs(a.z - b.z) <= approximation; }
Vec3 Set(Vec3 vector, float value, std::initializer_list<int> dimensions);  // 0 x, 1 y, 2 z

}
