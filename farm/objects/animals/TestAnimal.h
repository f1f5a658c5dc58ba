#pragma once
#include "app/TestGame.h"
#include "farm/world/Wish.h"

// For tests: a saved animal with a wish of its own, and a way to give what a scene offers otherwise.
namespace Bramblewick::Farm {

using MapObjects::Animals::AnimalBehaviour;
using MapObjects::Animals::AnimalView;

// What a scene offers, given by the test.
template <class K> struct Given : Lodestar::SharedReference {
    Given(Lodestar::TestWorld& game, K& o) : object(o) {
        SetWorld(game.world);
        game.core.Mock(reinterpret_cast<Reference<K>&>(room));
    }
    void CreateValue() override { value = &object; }

private:
    K& object;
    // Handed over as what stands behind a reference, under the reference's name: so it takes as much room as one.
    struct alignas(Reference<K>) Room {
        Lodestar::ReferenceOffer offer;
        std::byte rest[sizeof(Reference<K>)];
    } room{{this, [](void* found) { return found; }}, {}};
};

struct TestWish : Wishes::Wish, Wishes::WishInteractor {
    bool IsRealWish() const override { return true; }
    void Init(AnimalView*, Wishes::WishIndicator*) override { ++inits; }
    void Fulfill() override {}
    void Upgrade() override {}
    void UpdateIndicator() override {}
    void SetIndicatorEnabled(bool enabled) override { shown = enabled; }
    void SetIsSelectedAnimal(bool) override {}
    void SetIndicatorMode(Wishes::WishIndicatorMode) override {}
    void SetForceReadyIndicatorDisabled(bool) override {}
    void InitRewardDialog(WishRewardDialog&) override {}
    Wishes::Resource Resource() const override { return Wishes::Resource::Apple; }
    bool CanBuy() const override { return true; }
    float Progress() const override { return 0; }
    void SetProgress(float) override {}
    Wishes::InteractionType InteractionType() const override { return Wishes::InteractionType::Feeding; }
    AnimalBehaviour AnimatorBehaviour() const override { return AnimalBehaviour::Eating; }
    SceneObject* GetInteractionTemplate(SceneObject&) override { return nullptr; }
    void OnInteractionFinished() override {}
    int inits = 0;
    bool shown = false;
};

struct TestAnimal : AnimalController {
    Info::AnimalInfo info;
    TestWish wish;
    const Info::AnimalInfo& Info() const override { return info; }
    bool IsFullyUpgraded() const override { return info.Level == 2; }
    bool IsBaby() const override { return info.Level == 0; }
    Wishes::Wish& Wish() const override { return const_cast<TestWish&>(wish); }
    int CompleteWish() override { return ++info.Level; }
    void ForceToWish(std::shared_ptr<Wishes::Wish>) override {}
    void UnforceToWish() override {}
    void UpdateWish() override {}
    void SetName(const std::string& name) override { info.Name = name; }
    void SetAccessory(const std::string& key) override { info.Accessory = key; }
    bool HasHeart() const override { return false; }
    void ActivateHeart() override {}
    void DeactivateHeart() override {}
    void ApplyHeart() override {}
};

}
