#include "farm/world/EmptyWish.h"
#include "engine/scene/SceneManager.h"
#include "farm/world/FarmViewHandlers.h"

namespace Bramblewick::Wishes {

void EmptyWish::Init(Farm::MapObjects::Animals::AnimalView* newView, WishIndicator* newIndicator) {
    view = newView;
    indicator = newIndicator;
}

void EmptyWish::Fulfill() {
    auto* zoom = world().scenes.FindComponent<Farm::FarmZoomHandler>();
    if (view && zoom)
        zoom->ZoomAnimal(*view, nullptr, Farm::AnimalPanelState::SimpleZoom);
}

void EmptyWish::UpdateIndicator() {
    if (indicator)
        indicator->Hide();
}

}
