#pragma once
#include "engine/base/Math.h"
#include "farm/world/Vocabulary.h"
#include "framework/core/BaseSettingsAsset.h"
#include <memory>

namespace Bramblewick::Farm::Settings {

struct LookCameraData {  // the close-up
    float Zoom = 25, Rotation = 20, Lift = 4, ShiftX = 0, ShiftY = 0;
    REFLECT(Zoom, Rotation, Lift, ShiftX, ShiftY)
};

// All about one kind and colour.
struct FarmAnimalSettingsItem {
    struct Level {
        float Speed = 0, RunningSpeed = 0;  // units a second
        float EvolutionTime = 0;            // seconds until the grown one is shown
        Engine::Vec2 ShadowSize{0.45f, 0.52f};
        std::string Body, Texture;  // Body: the template of its model
        std::string Accessory;      // worn from this level on
        std::int32_t IndicatorLift = 5;
        float Radius = 1.6f;  // of taps and of the place that it keeps
        float CloseUp = 1;    // its size in LookCamera's view: the camera comes so much nearer
        REFLECT(
            Speed, RunningSpeed, EvolutionTime, ShadowSize, Body, Texture, Accessory, IndicatorLift, Radius, CloseUp)
    };
    Info::AnimalType Type{};
    std::vector<Level> LevelData;  // baby, young, grown
    LookCameraData LookCamera;
    std::vector<AccessoryKeys> Accessories;  // the three to choose from
    float Lift = 0;                          // of its speech bubble
    std::vector<std::string> DefaultNames;   // keys of texts
    std::string BuyingAnimalText;
    REFLECT(Type, LevelData, LookCamera, Accessories, Lift, DefaultNames, BuyingAnimalText)
};

class FarmAnimalSettings : public BaseSettingsAsset {
public:
    struct AnimalData {
        Info::AnimalType type{};
        std::string resourcePath, assetBundle;
        REFLECT(type, resourcePath, assetBundle)
    };
    std::vector<AnimalData> animals;
    REFLECT(animals)

    // nullptr with a warning when there is none. The records are this scene's own copies: a grown animal's accessory is
    // entered in them.
    FarmAnimalSettingsItem* GetAnimalTypeData(Info::AnimalType type) const;
    FarmAnimalSettingsItem::Level* GetAnimalLevelData(Info::AnimalType type, int level) const;
    LookCameraData GetLookCamera(Info::AnimalType type, int level) const;  // of one as large as at that level
    std::vector<Info::AnimalType> AnimalTypeKeys() const;
    void OnInjected() override;

private:
    mutable std::map<Info::AnimalType, std::shared_ptr<FarmAnimalSettingsItem>> loaded;
};

}
