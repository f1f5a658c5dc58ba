#include "match3/view/windows/MaxLifeShopSlot.h"

namespace Bramblewick::Match3 {

void MaxLifeShopSlot::SetData(int heart, const std::string& price) {
    heartsCount->SetText("+" + std::to_string(heart));
    lifePrice->SetText(price);
    buyButton->onClick.Clear();
    buyButton->onClick.Add(this, [this] { OnClick(); });
}

}
