/*
 * Carries one wish from the board to its payment. Init finds the settings for the animal's type,
 * Fulfill and Upgrade send the camera to the animal, and GetInteractionTemplate makes an icon that
 * goes on from the kept progress. SetProgress takes what has been reached and tells the listeners;
 * at full progress OnInteractionFinished takes the stars, pays and completes the wish, once.
 * Without an animal or settings there is no icon, and type and behaviour are None.
 */
#include "farm/care/ResourcesWish.h"
#include "economy/ResourceInventoryController.h"
#include "economy/UserController.h"
#include "farm/care/BallInteractionIcon.h"
#include "farm/care/DragInteractionIcon.h"
#include "farm/care/SwipeInteractionIcon.h"
#include "farm/objects/animals/AnimalView.h"
#include "farm/world/FarmViewHandlers.h"
#include "framework/core/SceneObjectPool.h"

namespace Bramblewick::Wishes::Implementations {

using namespace Interactions;
using Farm::AnimalPanelState;

ResourcesWish::ResourcesWish(Wishes::Resource r, int stars, int diamonds, Callback<> fulfilled)
    : resource(r), needToWish(stars), diamondReward(diamonds), onFulfilled(std::move(fulfilled)) {}

void ResourcesWish::OnInjected() {
    resources->AddOrder(resource, this, [](Engine::Vec3) {});
}

void ResourcesWish::Dispose() {
    resources->RemoveOrder(resource, this);
    // With the callback gone, OnInteractionFinished gives no reward; with the listeners gone,
    // further play is no longer kept.
    onFulfilled = {};
    ProgressChanged = {};
}

void ResourcesWish::Init(Farm::MapObjects::Animals::AnimalView* view, WishIndicator*) {
    animalView = view;
    wishData =
        view && view->Controller() ? settings->GetResourceWish(view->Controller()->Info().Type, resource) : nullptr;
}

bool ResourcesWish::CanBuy() const { return resources->Stars() >= needToWish; }

// Without an interactor the camera only shows the animal. Fulfill asks for that when the wish
// costs stars and either no care was begun or the stars don't suffice.
void ResourcesWish::Zoom(WishInteractor* interactor) {
    auto* zoom = world().scenes.FindComponent<Farm::FarmZoomHandler>();
    if (zoom && animalView)
        zoom->ZoomAnimal(
            *animalView, interactor, interactor ? AnimalPanelState::Interaction : AnimalPanelState::SimpleZoom);
}
// Care is begun by a task on the board. What costs nothing has none: the animal itself asks for it, as it does to go on
// with care that was left in the middle.
void ResourcesWish::Fulfill() { Zoom(!needToWish || (progress > 0 && CanBuy()) ? this : nullptr); }
void ResourcesWish::Upgrade() { Zoom(this); }

void ResourcesWish::SetProgress(float value) {
    progress = std::clamp(value, 0.0f, 1.0f);
    ProgressChanged(progress);
}

InteractionType ResourcesWish::InteractionType() const {
    return wishData ? wishData->interactionType : Wishes::InteractionType::None;
}
Farm::MapObjects::Animals::AnimalBehaviour ResourcesWish::AnimatorBehaviour() const {
    return wishData ? wishData->animalBehaviour : Farm::MapObjects::Animals::AnimalBehaviour::None;
}

Engine::SceneObject* ResourcesWish::GetInteractionTemplate(Engine::SceneObject& parent) {
    auto* source = wishData ? world().scenes.FindTemplate(wishData->sceneObject) : nullptr;
    if (!source)
        return nullptr;
    // An icon from the pool may have been used before, so the Init of its kind has to set counts
    // and progress anew.
    auto* made = pool->Get(Engine::ToText(wishData->resource), *source, &parent);
    if (auto* drag = made->GetComponent<DragInteractionIcon>())
        drag->Init(float(wishData->interactionLength), progress);
    if (auto* swipe = made->GetComponent<SwipeInteractionIcon>())
        swipe->Init(wishData->interactionNumber, progress);
    if (auto* ball = made->GetComponent<BallInteractionIcon>())
        ball->Init(wishData->interactionNumber, progress, wishData->GetAdditionalData("ball_1_delay"),
            wishData->GetAdditionalData("ball_2_delay"));
    return made;
}

void ResourcesWish::OnInteractionFinished() {
    Engine::Ptr<Farm::AnimalController> animal = animalView ? animalView->Controller() : nullptr;
    // The flag keeps a second call from taking stars and paying again.
    if (interactionComplete || progress < 1 || !animal)
        return;
    interactionComplete = true;
    resources->Set(Wishes::Resource::Star, std::int64_t(resources->Stars()) - needToWish);
    // Take leaves the callback empty, so it runs once at most. The diamonds come before
    // fulfilled(), as that call moves the animal's count on and saves. After an earlier Dispose
    // this block is skipped, but CompleteWish still runs.
    if (auto fulfilled = onFulfilled.Take()) {
        user->AddCoins(diamondReward, "levelup", {}, false);
        fulfilled();
        Dispose();
        animal->UnforceToWish();
    }
    animal->CompleteWish();
}

}
