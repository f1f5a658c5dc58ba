/*
 * Hands out the materials with which masks mark the stencil and sprites are tested against it.
 * SpriteMask and MaskedSprite ask a shared cache by type, number and depth; it looks for a
 * prepared material under a generated name and makes one if there is none. Since renderers share
 * the result, changing such a material changes the look of them all.
 */
#include "ui/elements/SpriteMasks.h"
#include "content/AssetLookup.h"
#include <algorithm>

namespace Bramblewick {

using namespace Engine;

std::string SpriteMaskMaterialsCache::GenerateKey(int maskId, int depth, SpriteMaskType type) {
    auto id = std::to_string(maskId), both = id + "_" + std::to_string(depth);
    switch (type) {
    case SpriteMaskType::Sprite: return "Masks/mask_sprite_" + both;
    case SpriteMaskType::SpriteIgnoreDepth: return "Masks/mask_spriteIgnoreDepth_" + id;
    case SpriteMaskType::MaskShow: return "Masks/mask_enabled_" + both;
    case SpriteMaskType::MaskNotShow: return "Masks/mask_disabled_" + both;
    case SpriteMaskType::DefaultSprite: return "Masks/default";
    }
    // Reached only with a value that is none of the enumerators.
    return {};
}

MaterialPtr SpriteMaskMaterialsCache::GetMaterial(int maskId, int depth, SpriteMaskType type) {
    auto& material = cache[{type, maskId, depth}];
    if (!material)
        material = AssetLookup::Of(world()).ResourceLoad<Material>(GenerateKey(maskId, depth, type));
    if (!material)
        material = CreateMaterial(maskId, depth, type);
    return material;
}

// The upper five bits of the stencil hold the mask's number, the lower three how many masks lie over each other.
MaterialPtr SpriteMaskMaterialsCache::CreateMaterial(int maskId, int depth, SpriteMaskType type) {
    using enum SpriteMaskType;
    auto material = std::make_shared<Material>();
    material->shader = type == DefaultSprite      ? "Sprites/Default"
        : type == MaskShow || type == MaskNotShow ? "SpriteMask/Mask"
                                                  : "SpriteMask/Sprite";
    // Mask 2 at depth 3 gets 16 + 2 = 18, a sprite there 16 + 2 + 1 = 19; at depth 0 both get 16.
    // The highest pair, 31 and 7, gives a sprite 255, which still fits into eight bits.
    int reference = maskId * 8 + std::clamp(depth - 1, 0, 7) + (type == Sprite && depth != 0);
    material->SetFloat("_MaskID", float(reference));
    material->SetFloat("_Comp", type != Sprite && depth == 0 ? 0 : 3);
    material->SetFloat("_Pass", type == Sprite ? 0 : depth == 0 ? 2 : 3);
    material->SetFloat("_ColorMask", type == MaskNotShow ? 0 : 16);
    // 248 is 11111000 in binary, so the mask's number counts and the depth doesn't.
    material->SetFloat("_ReadMask", type == Sprite ? 255 : 248);
    return material;
}

void SpriteMask::SetupRenderer() {
    spriteRenderer->material =
        maskCache->GetMaterial(maskId, depth, isShown ? SpriteMaskType::MaskShow : SpriteMaskType::MaskNotShow);
    // Set on the renderer and not in the material, which others share.
    spriteRenderer->Tweak([&](PropertyBlock& block) { block.SetFloat("_Cutoff", cutoff); });
}

void MaskedSprite::TurnOn() {
    // Depth 0 is passed so that sprites ignoring it share one cache entry for each mask number.
    spriteRenderer->material = ignoreDepth ? maskCache->GetMaterial(maskId, 0, SpriteMaskType::SpriteIgnoreDepth)
                                           : maskCache->GetMaterial(maskId, depth, SpriteMaskType::Sprite);
}

}
