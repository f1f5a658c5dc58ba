#pragma once
#include "engine/render/Material.h"
#include "framework/core/BaseSettingsAsset.h"
#include "framework/core/Reference.h"

namespace Bramblewick::Farm {

// The materials that all animals share: while they are seen, and while they fade.
class IAnimalRenderManager {
public:
    virtual Engine::MaterialPtr GetOpaqueMaterial() = 0;
    virtual Engine::MaterialPtr GetTransparentMaterial() = 0;
    virtual Engine::MaterialPtr GetAccessoriesMaterial() = 0;
    virtual Engine::MaterialPtr GetAccessoriesHighlightMaterial() = 0;
    virtual Engine::MaterialPtr GetTransparentAccessoriesMaterial() = 0;

protected:
    ~IAnimalRenderManager() = default;
};

namespace Rendering {

class FarmRenderingSettings : public BaseSettingsAsset {  // "Rendering Settings"
public:
    Engine::MaterialPtr animalOpaqueMaterial, animalTransparentMaterial, animalAccessoryMaterial;
    REFLECT(animalOpaqueMaterial, animalTransparentMaterial, animalAccessoryMaterial)
};

class MaterialManager : public Engine::Object, public IAnimalRenderManager {
public:
    Engine::MaterialPtr GetOpaqueMaterial() override { return settings->animalOpaqueMaterial; }
    Engine::MaterialPtr GetTransparentMaterial() override { return settings->animalTransparentMaterial; }
    Engine::MaterialPtr GetAccessoriesMaterial() override { return settings->animalOpaqueMaterial; }
    Engine::MaterialPtr GetAccessoriesHighlightMaterial() override { return settings->animalAccessoryMaterial; }
    Engine::MaterialPtr GetTransparentAccessoriesMaterial() override { return settings->animalTransparentMaterial; }

private:
    Reference<FarmRenderingSettings> settings{this};
};

}
}
