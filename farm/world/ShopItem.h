/*
 * Declares the interfaces through which other code lists, shows, locks and buys the animals of a
 * shop. Code that works with a Base type can serve more than one shop, while the empty types
 * derived from them at the end name one particular shop.
 */
#pragma once
#include "farm/world/FarmSettings.h"
#include "farm/world/ShopLockStatus.h"
#include "framework/core/Callback.h"

namespace Bramblewick {
class ListElement;
class ListView;
}

// A shop of animals as others see it: the farm's and the event's.
namespace Bramblewick::Farm::Shop {

class ShopItem {
public:
    virtual int Price() const = 0;
    virtual ShopLockStatus LockStatus() const = 0;  // at this moment
    virtual void SetupListElement(ListView& list, ListElement& row, Callback<ShopItem&> onClick) = 0;
    virtual bool TryBuy() = 0;
    virtual const Settings::FarmShopSettings::AnimalShopData& ShopData() const = 0;

protected:
    // Protected and not virtual, so nobody can delete an item through this type: the pointers from
    // Animals() are borrowed.
    ~ShopItem() = default;
};

struct BaseNewShopItemsInfo {
    virtual bool HasNewAnimals() = 0;

protected:
    ~BaseNewShopItemsInfo() = default;
};
class BaseShopItemsInfo {
public:
    virtual std::vector<ShopItem*> Animals() const = 0;
    virtual void UpdateAll() = 0;

protected:
    ~BaseShopItemsInfo() = default;
};
class BaseShopBehaviour {
public:
    virtual void Open() = 0;
    virtual void Close() = 0;

protected:
    ~BaseShopBehaviour() = default;
};
class BaseNotifiedAnimalsHandler {
public:
    virtual std::vector<Info::AnimalType> AnimalsThatCanBeNotified() = 0;
    virtual void NotifyAboutAnimal(Info::AnimalType type) = 0;

protected:
    ~BaseNotifiedAnimalsHandler() = default;
};

// The farm's own shop.
struct NewShopItemsInfo : virtual BaseNewShopItemsInfo {};
// The virtual base lets a class that inherits it along several ways hold it just once.
struct ShopItemsInfo : virtual BaseShopItemsInfo {};
struct ShopBehaviour : virtual BaseShopBehaviour {};
struct NotifiedAnimalsHandler : virtual BaseNotifiedAnimalsHandler {};

}
