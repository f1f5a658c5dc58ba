#include "tutorial/farm/AdventureLessons.h"
#include "events/adventure/AdventureShop.h"
#include "events/adventure/ui/AdventureHud.h"

namespace Bramblewick::Tutorial {

using Farm::ShowOrder::AdventureLesson;

void AdventureAboutBlock::InitImpl() {
    auto tell = [this](const std::string& text, const Callback<>& dispose) {
        TakeTurn(AdventureLesson, {}, {this, [=, this] { Say(1 / 3.0f)(text, dispose); }});
    };
    Teach("tutorial_event_snowadventure_about",
        {{tell, 0, "tutorial_event_snowadventure_about", "event_tutorial_snowadventure_about"}});
    ForgetOtherScenes();
}

void AdventureShopButtonBlock::InitImpl() {
    auto showButton = [this](const std::string& text, const Callback<>& dispose) {
        shopButton->SetVisible(true);  // the map opens it only after all that it has to show
        ShowWhereToTouch({"event_shop_button"}, text, dispose);
    };
    Teach("tutorial_event_snowadventure_shop_button",
        {{Hold(AdventureLesson), 0, "tutorial_event_snowadventure_shop_entry"},
            {showButton, 0, "tutorial_event_snowadventure_shop_show_button",
                "event_tutorial_snowadventure_shop_button"},
            {Say(2 / 3.0f), 0, "tutorial_event_snowadventure_shop_show_panel",
                "event_tutorial_snowadventure_shop_panel"}});
    ForgetOtherScenes();
}

bool AdventureBuyAnimalBlock::CanBuy() const {
    shop->UpdateAll();
    return std::ranges::any_of(
        shop->Animals(), [](auto* animal) { return animal->LockStatus() == Farm::Shop::ShopLockStatus::Unlocked; });
}

void AdventureBuyAnimalBlock::InitImpl() {
    auto begin = [this](const std::string&, const Callback<>& dispose) {
        if (CanBuy())  // else at another visit
            TakeTurn(AdventureLesson, {}, dispose);
    };
    auto showButton = [this](const std::string& text, const Callback<>& dispose) {
        if (!CanBuy())  // he has bought one while this waited: at another visit
            return BreakOff();
        shopButton->SetVisible(true);
        ShowWhereToTouch({"event_shop_button"}, text, dispose);
    };
    auto found = [this](const std::string& text, const Callback<>& dispose) {
        triggerSystem->ChangeBlockStatus(BlockId, Triggers::BlockStatus::FINISHED);  // he has found it
        Say(0.5f)(text, dispose);
    };
    Teach("tutorial_event_snow_adventure_buy_animal", {{begin}, {showButton}, {found, 1}});
    ForgetOtherScenes();
}

void AdventureShopPanelBlock::InitImpl() {
    auto show = [this](const std::string& text, const Callback<>& dispose) {
        triggerSystem->DisposeTrigger("tutorial_event_snowadventure_shop_button");
        Say(2 / 3.0f)(text, dispose);
    };
    Teach("tutorial_event_snowadventure_shop_panel",
        {{show, 0, "tutorial_event_snowadventure_shop_panel", "event_tutorial_snowadventure_shop_panel"}});
    ForgetOtherScenes();
}

}
