/*
 * Changes a renderer's property block, plays effects for a time, and answers small questions about
 * cameras, sprites, child objects and vectors. The colour and texture setters share Or() for blank
 * names and write through Renderer::Tweak. PlayAutoSwitching hands its work to PlaySwitching,
 * which leaves the end of the effect to a delay on the behaviour.
 */
#include "framework/core/RenderingExtensions.h"

namespace Bramblewick::Extensions {

static std::string_view Or(std::string_view name, std::string_view usual) {
    return name.find_first_not_of(" \t\n") == name.npos ? usual : name;
}

void SetColor(Renderer& renderer, std::string_view property, Color color) {
    renderer.Tweak([&](PropertyBlock& block) { block.SetColor(Or(property, "_Color"), color); });
}
void SetAlpha(Renderer& renderer, std::string_view property, float alpha) {
    auto name = Or(property, "_Color");
    // The colour is read from the same block, so red, green and blue stay as they were set.
    renderer.Tweak([&](PropertyBlock& block) { block.SetColor(name, block.GetColor(name).WithAlpha(alpha)); });
}
void SetFloat(Renderer& renderer, std::string_view property, float value) {
    // A blank name has no substitute here, unlike for colours and textures.
    renderer.Tweak([&](PropertyBlock& block) { block.SetFloat(property, value); });
}
void SetTexture(Renderer& renderer, std::string_view property, SpritePtr texture) {
    renderer.Tweak([&](PropertyBlock& block) { block.SetTexture(Or(property, "_MainTex"), std::move(texture)); });
}

void PlaySwitching(ParticleSystem& effect, Component& behaviour, float time, bool needDisable,
    const std::function<void()>& onStart, std::function<void()> onComplete) {
    effect.object().SetActive(true);
    effect.Play();
    if (onStart)
        onStart();
    // The effect may be destroyed during the wait, so it is held by Ptr and tested after
    // onComplete, which could destroy it too.
    behaviour.DoAfterDelay(time, [held = Ptr<ParticleSystem>(&effect), needDisable, done = std::move(onComplete)] {
        if (done)
            done();
        if (held)
            held->object().SetActive(!needDisable);
    });
}

void PlayAutoSwitching(ParticleSystem& effect, Component& behaviour, const std::function<void()>& onStart,
    std::function<void()> onComplete) {
    if (!effect.settings.loop)
        PlaySwitching(effect, behaviour, effect.settings.duration, true, onStart, std::move(onComplete));
}

float GetFXDuration(const SceneObject& object) {
    float longest = 0;
    for (auto* effect : object.GetComponentsInChildren<ParticleSystem>())
        longest = std::max(longest, effect->settings.duration);
    return longest;
}

bool IsVisibleByCamera(const SceneObject& object, const Camera& camera) { return camera.Sees(object); }
bool IsVisibleByCamera(const SceneObject& object) {
    auto* camera = Camera::Main(object.world());
    return camera && camera->Sees(object);
}

Rect GetTextCoord(const Sprite& sprite) {
    if (!sprite.texture || !sprite.texture->width || !sprite.texture->height)
        return {0, 0, 1, 1};
    float w = float(sprite.texture->width), h = float(sprite.texture->height);
    // A 50 x 20 sprite at (100, 40) in a 200 x 80 texture gives {0.5, 0.5, 0.25, 0.25}.
    return {sprite.x / w, sprite.y / h, sprite.width / w, sprite.height / h};
}

std::vector<SceneObject*> GetChildren(const SceneObject& object) {
    std::vector<SceneObject*> all;
    for (auto& child : object.children())
        all.push_back(child.get());
    return all;
}

void DestroyChildren(SceneObject& object) {
    // Goes through a copy of the list, so a change to object.children() on the way can't upset the
    // loop.
    for (auto* child : GetChildren(object)) {
        child->SetActive(false);
        child->Destroy();
    }
}

Vec3 Set(Vec3 vector, float value, std::initializer_list<int> dimensions) {
    for (int i : dimensions)
        if (i >= 0 && i < 3)
            vector[i] = value;
    return vector;
}

}
