#pragma once
#include "engine/base/Event.h"
#include "kinds/AnimalType.h"

// The board of tasks as others see it.
namespace Bramblewick::Farm::Billboard {

class BillboardControllerHandler {
public:
    Engine::Event<> ChangeStateNotification;

    virtual void ShowBillboardWindow() = 0;
    virtual void ShowWaitingGift() = 0;  // that the player went past, in its turn among what is shown at home
    virtual bool IsAvailable() const = 0;
    virtual bool IsExistNotification() const = 0;  // something on it can be done

protected:
    ~BillboardControllerHandler() = default;
};

class BillboardControllerBuildingHandler {
public:
    virtual bool IsBillboardStandOnArea(const std::string& area) const = 0;
    virtual int GetDistanceToCurrentArea(const std::string& area) const = 0;
    virtual bool IsCurrentAreaCompleted() const = 0;

protected:
    ~BillboardControllerBuildingHandler() = default;
};

class BillboardControllerAnimalHandler {
public:
    virtual bool IsLockAnimalByArea(Info::AnimalType type) const = 0;

protected:
    ~BillboardControllerAnimalHandler() = default;
};

}
