#pragma once
#include "economy/store/BankSettings.h"
#include "engine/ui/Widgets.h"
#include "framework/core/BaseBehaviour.h"

namespace Bramblewick {

// One lot in the bank's window. Which one, the template says.
class BankItem : public BaseBehaviour {
public:
    using SetIcon = std::function<void(Image& image, ItemType type)>;
    void Init(const Bank::BankSettings::Item& lot, const std::string& price, const SetIcon& setIcon,
        std::function<void(Bank::BankKey key)> onClick);
    Bank::BankKey Key() const { return key; }

    COMPONENT(BankItem, BaseBehaviour)
    REFLECT(key, currencyCount, countMoney, elements, button)

private:
    Bank::BankKey key{};
    Link<Text> currencyCount{this}, countMoney{this};
    std::vector<Link<SceneObject>> elements;  // places for what else is in the lot: a picture with a text below it
    Link<Button> button{this};
};

}
