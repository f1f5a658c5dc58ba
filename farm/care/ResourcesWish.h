#pragma once
#include "engine/base/Event.h"
#include "farm/care/WishSettings.h"
#include "framework/core/Callback.h"
#include "framework/core/Names.h"

namespace Bramblewick {
namespace Inventories {
class ResourceInventoryController;
}
namespace SceneObjectPooling {
class SceneObjectPool;
}
namespace User {
class UserController;
}
}

namespace Bramblewick::Wishes::Implementations {

// An animal's wish for food or care. Once the player has played it to its end, it takes its stars, pays its diamonds
// and lets the animal grow, all before the next save.
class ResourcesWish : public Engine::Object, public Wish, public WishInteractor {
public:
    ResourcesWish(Wishes::Resource resource, int needToWish, int diamondReward, Callback<> onFulfilled);
    void OnInjected() override;

    bool IsRealWish() const override { return true; }
    void Init(Farm::MapObjects::Animals::AnimalView* view, WishIndicator* indicator) override;
    void Fulfill() override;
    void Upgrade() override;
    // No bubble shows a wish: the board does.
    void UpdateIndicator() override {}
    void SetIndicatorEnabled(bool) override {}
    void SetIsSelectedAnimal(bool) override {}
    void SetIndicatorMode(WishIndicatorMode) override {}
    void SetForceReadyIndicatorDisabled(bool) override {}
    void InitRewardDialog(WishRewardDialog&) override {}
    Wishes::Resource Resource() const override { return resource; }
    bool CanBuy() const override;
    Wishes::Resource BuyCurrency() const { return Wishes::Resource::Star; }

    float Progress() const override { return progress; }
    void SetProgress(float value) override;
    Engine::Event<float> ProgressChanged;
    Wishes::InteractionType InteractionType() const override;
    Farm::MapObjects::Animals::AnimalBehaviour AnimatorBehaviour() const override;
    Engine::SceneObject* GetInteractionTemplate(Engine::SceneObject& parent) override;
    void OnInteractionFinished() override;

    void Dispose();  // it may still be played, but counts and pays no more

private:
    void Zoom(WishInteractor* interactor);

    Wishes::Resource resource;
    int needToWish, diamondReward;  // stars and diamonds
    Callback<> onFulfilled;
    Engine::Ptr<Farm::MapObjects::Animals::AnimalView> animalView;
    const AnimalWishSettings::WishData* wishData = nullptr;
    float progress = 0;
    bool interactionComplete = false;

    Dependency<Inventories::ResourceInventoryController> resources{this};
    Dependency<WishSettings> settings{this};
    Dependency<SceneObjectPooling::SceneObjectPool> pool{this};
    Dependency<User::UserController> user{this};
};

}
