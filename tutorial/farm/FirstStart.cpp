#include "tutorial/farm/FirstStart.h"

namespace Bramblewick::Tutorial {

using Farm::ShowOrder::AnimalLesson, Farm::ShowOrder::Lesson;

void FirstAnimalBuyBlock::InitImpl() {
    Teach("tutorial_buy_animal",
        {{Hold(AnimalLesson, {"match_3_btn"})}, {Touch({"billboard_button"})},
            {Touch({.at = "hub_button_1", .light = "billboard_item_1_element"})}});
}

}
