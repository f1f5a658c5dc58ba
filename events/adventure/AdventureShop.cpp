#include "events/adventure/AdventureShop.h"
#include "events/adventure/AdventureController.h"
#include "events/adventure/AdventureView.h"

namespace Bramblewick::Events {

void AdventureShop::OnBuyAnimal(const Farm::Info::AnimalInfo& animal) {
    BaseShopController::OnBuyAnimal(animal);
    if (auto* view = adventure->View())
        view->ShowBoughtAnimal(animal);
}

}
