#pragma once
#include "engine/assets/Sprite.h"
#include "farm/world/AnimatorStates.h"
#include "framework/core/Callback.h"
#include "kinds/AnimalType.h"
#include "kinds/Resource.h"
#include <memory>
#include <string>
#include <vector>

namespace Engine {
class SceneObject;
}
namespace Bramblewick {
struct WishRewardDialog;
namespace Farm::MapObjects::Animals {
class AnimalView;
}
}

// What animals want, and what it takes to make them grow.
namespace Bramblewick::Wishes {

enum class WishIndicatorMode { BigNotHide, Big, Small };

enum class InteractionType : std::int32_t { None, Feeding, Combing, Playing, Ball };
ENUM(InteractionType, None, Feeding, Combing, Playing, Ball)

class WishIndicator {  // the bubble over an animal
public:
    virtual void ShowIconWithText(  // large; resizeAfter: small after a while
        const Engine::SpriteRef& wish, const std::string& text, bool resizeAfter, Callback<> onComplete) = 0;
    virtual void ShowIconSmall(const Engine::SpriteRef& wish, Callback<> onComplete, const std::string& text) = 0;
    virtual void Hide() = 0;

protected:
    ~WishIndicator() = default;
};

class Wish {
public:
    virtual ~Wish() = default;
    virtual bool IsRealWish() const = 0;
    virtual void Init(Farm::MapObjects::Animals::AnimalView* view, WishIndicator* indicator) = 0;
    virtual void Fulfill() = 0;  // shows the animal in a close-up
    virtual void Upgrade() = 0;  // begins its care there
    virtual void UpdateIndicator() = 0;
    virtual void SetIndicatorEnabled(bool enabled) = 0;
    virtual void SetIsSelectedAnimal(bool selected) = 0;
    virtual void SetIndicatorMode(WishIndicatorMode mode) = 0;
    virtual void SetForceReadyIndicatorDisabled(bool disabled) = 0;
    virtual void InitRewardDialog(WishRewardDialog& dialog) = 0;
    virtual Wishes::Resource Resource() const = 0;
    virtual bool CanBuy() const = 0;  // there are stars enough
};

// One round of care, as the close-up plays it.
class WishInteractor {
public:
    virtual float Progress() const = 0;
    virtual void SetProgress(float progress) = 0;  // 0 to 1
    virtual Wishes::InteractionType InteractionType() const = 0;
    virtual Wishes::Resource Resource() const = 0;
    virtual Farm::MapObjects::Animals::AnimalBehaviour AnimatorBehaviour() const = 0;
    virtual Engine::SceneObject* GetInteractionTemplate(Engine::SceneObject& parent) = 0;  // a new icon below it
    virtual void OnInteractionFinished() = 0;  // with full progress: stars go, the animal grows

protected:
    ~WishInteractor() = default;
};

struct ActiveWishInfo {
    Farm::Info::AnimalType AnimalType{};
};

class WishController {
public:
    virtual std::shared_ptr<Wish> GetWishOfAnimal(Farm::Info::AnimalType type) = 0;
    virtual std::vector<Resource> GetAllWishResources(Farm::Info::AnimalType type) const = 0;
    virtual const ActiveWishInfo* ActiveWish() const = 0;

protected:
    ~WishController() = default;
};

}
