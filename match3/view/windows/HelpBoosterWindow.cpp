#include "match3/view/windows/HelpBoosterWindow.h"
#include "framework/core/Tools.h"
#include "match3/boosters/BoosterGraphicSettings.h"
#include "match3/boosters/BoosterInventory.h"
#include "text/Strings.h"

namespace Bramblewick::Match3 {

void Match3HelpBoosterWindow::Initialize(const std::any& data) {
    WindowBehaviour::Initialize(data);
    auto* given = std::any_cast<Data>(&data);
    if (!given)
        return Corrupted();
    info = *given;
    selected = false;
    for (auto* button : {buyButton.get(), useButton.get()}) {
        button->onClick.Remove(this);
        button->onClick.Add(this, [this] { SelectBooster(); });
    }
    boosterImage->sprite = boosterGraphics->GetBoosterSprite(info.BoosterType);
    price->SetText(std::to_string(info.Price));
    auto name = Engine::ToText(info.BoosterType);
    std::ranges::transform(name, name.begin(), [](unsigned char c) { return char(std::tolower(c)); });
    auto& strings = Strings::Of(world());
    titleText->SetText(strings.Get("help_booster_window_title_" + name));
    descriptionText->SetText(strings.Get("help_booster_window_description_" + name));
}

void Match3HelpBoosterWindow::Show() {
    WindowBehaviour::Show();
    bool owned = boosterInventory->HasBooster(info.BoosterType);
    boosterCount->SetText("x" + std::to_string(info.Count));
    boosterCount->object().parent()->SetActive(!owned);
    buyButton->object().parent()->SetActive(!owned);
    useButton->object().parent()->SetActive(owned);
}

void Match3HelpBoosterWindow::SelectBooster() {
    if (selected)
        return;
    info.SelectBooster(info.BoosterType, {this, [this] {
                                              if (!std::exchange(selected, true))
                                                  Submit();
                                          }});
}

}
