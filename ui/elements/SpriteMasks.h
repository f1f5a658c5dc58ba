#pragma once
#include "engine/render/Renderer.h"
#include "framework/core/BaseBehaviour.h"

// Sprites of a scene that are cut by other sprites. A mask has a number (1..31); masks of one number may lie in each
// other (depth 0..7), and a sprite of depth d shows where d + 1 of them overlap. Canvases have Engine::Mask instead.
namespace Bramblewick {

enum class SpriteMaskType : std::int32_t { Sprite, SpriteIgnoreDepth, MaskShow, MaskNotShow, DefaultSprite };

// One material for each way of masking, shared by all renderers that need it.
class SpriteMaskMaterialsCache : public Engine::Object {
public:
    Engine::MaterialPtr GetMaterial(int maskId, int depth, SpriteMaskType type);
    // Prepared ones are used before made ones: assets/resources/Masks/….json
    static std::string GenerateKey(int maskId, int depth, SpriteMaskType type);
    Engine::MaterialPtr DefaultMaterial() { return GetMaterial(0, 0, SpriteMaskType::DefaultSprite); }
    void Clear() { cache.clear(); }

private:
    static Engine::MaterialPtr CreateMaterial(int maskId, int depth, SpriteMaskType type);
    std::map<std::tuple<SpriteMaskType, int, int>, Engine::MaterialPtr> cache;
};

class SpriteMask : public BaseBehaviour {
public:
    int maskId = 1, depth = 0;
    float cutoff = 0.6f;   // what is clearer doesn't count
    bool isShown = false;  // its own picture
    void SetupRenderer();
    COMPONENT(SpriteMask, BaseBehaviour)
    REFLECT(maskId, depth, cutoff, isShown)
protected:
    void OnStart() override { SetupRenderer(); }

private:
    Engine::Dependency<SpriteMaskMaterialsCache> maskCache{this};
    Engine::Self<Engine::SpriteRenderer> spriteRenderer{this};
};

class MaskedSprite : public BaseBehaviour {
public:
    int maskId = 1, depth = 0;
    bool ignoreDepth = false;
    void TurnOn();
    void TurnOff() { spriteRenderer->material = maskCache->DefaultMaterial(); }  // not cut
    COMPONENT(MaskedSprite, BaseBehaviour)
    REFLECT(maskId, depth, ignoreDepth)
protected:
    void OnStart() override { TurnOn(); }

private:
    Engine::Dependency<SpriteMaskMaterialsCache> maskCache{this};
    Engine::Self<Engine::SpriteRenderer> spriteRenderer{this};
};

}
