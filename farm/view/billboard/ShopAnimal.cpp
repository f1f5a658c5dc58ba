#include "engine/anim/Animator.h"
#include "farm/view/billboard/BaseShopController.h"
#include "farm/view/billboard/ShopListElement.h"
#include "farm/world/Icons.h"
#include "farm/world/Wish.h"
#include "text/Strings.h"
#include "text/TextInitializer.h"
#include "ui/elements/ListView.h"

// One kind of animal in a shop, and its row in the list.
namespace Bramblewick::Farm::Shop {

using namespace Engine;
using ShopAnimal = BaseShopController::ShopAnimal;

ShopAnimal::ShopAnimal(BaseShopController& owner, Settings::FarmShopSettings::AnimalShopData entry)
    : shop(owner), shopData(std::move(entry)) {
    animalInfo.Id = -1;  // not on the farm yet
    animalInfo.Type = shopData.Type;
    animalInfo.SpawnLocation = ToText(shopData.Source);
    animalInfo.Placement = shop.PlacementType();
}

std::string ShopAnimal::GetLockReason() const {
    const auto status = LockStatus();
    return Strings::Of(shop.core->world())
        .Get(Has(status, ShopLockStatus::NoUnlockedFarm)             ? "shop_locked_farm_unavailable"
                : Has(status, ShopLockStatus::BlockerWasNotUnlocked) ? "shop_locked_reason_5"
                : Has(status, ShopLockStatus::AlreadyBought)         ? "shop_locked_reason_2"
                                                                     : "shop_locked_reason_3");
}

void ShopAnimal::SetupListElement(ListView& list, ListElement& row, Callback<ShopItem&> click) {
    onClick = std::move(click);
    auto& look = *row.GetComponent<UI::ShopListElement>();
    const auto status = LockStatus();
    const bool locked = Has(status, ShopLockStatus::HardLocked), tooDear = Has(status, ShopLockStatus::NotEnoughMoney);
    auto& cost = row.GetElement<Text>("cost");
    cost.SetText(std::to_string(Price()));
    cost.style.color = tooDear ? look.colorLockText : look.colorUnlockText;
    cost.style.outlineColor = tooDear ? look.colorLockOutline : look.colorUnlockOutline;
    row.GetElement<Image>("image").sprite = shopData.ShopSprite;
    row.GetElement<TextInitializer>("name").Show(shopData.NameKey);

    row.GetElement<Image>("locked").object().SetActive(locked);
    row.GetElement<Image>("unlocked").object().SetActive(!locked);
    if (locked)
        row.GetElement<Text>("locked_reason").SetText(GetLockReason());
    for (auto* part : {"image", "back", "back_cover", "lock_back"})
        row.GetElement<Image>(part).saturation = locked ? 0 : 1;

    auto& marker = row.GetElement<Animator>("marker_new");
    const bool isNew = shop.newAnimals.contains(Type()) && shop.shownInShopAnimals.insert(Type()).second;
    marker.object().SetActive(isNew);
    if (isNew)
        marker.SetTrigger("show");
    auto* wishController = shop.wishes.get();
    auto wishes = wishController ? wishController->GetAllWishResources(Type()) : std::vector<Wishes::Resource>();
    for (std::size_t i = 0; i < 2; ++i) {
        auto& wish = row.GetElement<Image>(i ? "wish_2" : "wish_1");
        wish.object().SetActive(wishes.size() == 2);
        if (wishes.size() == 2)
            wish.sprite = shop.resourceIcons->GetSprite(wishes[i]);
    }
    look.Init(locked, false, list.GetComponent<ScrollView>());
    auto& button = row.GetElement<Button>("button_buy");
    button.onClick.Remove(&shop);
    button.onClick.Add(&shop, [this] { onClick(*this); });
}

}
