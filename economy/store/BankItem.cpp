#include "economy/store/BankItem.h"
#include "framework/core/Tools.h"
#include "text/Strings.h"

namespace Bramblewick {

void BankItem::Init(const Bank::BankSettings::Item& lot, const std::string& price, const SetIcon& setIcon,
    std::function<void(Bank::BankKey key)> onClick) {
    countMoney->SetText(price);
    currencyCount->SetText("+" + std::to_string(lot.realCoins));
    button->onClick.Remove(this);
    button->onClick.Add(this, [lotKey = lot.key, onClick = std::move(onClick)] { onClick(lotKey); });
    for (std::size_t i = 0; i < elements.size(); ++i) {
        bool isFilled = i < lot.additionalItems.size();
        elements[i]->SetActive(isFilled);
        if (!isFilled)
            continue;
        auto& item = lot.additionalItems[i];
        setIcon(*elements[i]->GetComponent<Image>(), item.Type);
        elements[i]->GetComponentInChildren<Text>()->SetText(Tools::GetRewardString(Strings::Of(world()), item));
    }
}

}
