#include "ui/elements/Indicators.h"

namespace Bramblewick {

void NotificationIndicator::SetNumber(int number) {
    Show(number > 0);
    if (changeText && text)
        text->SetText(std::to_string(number));
}

}
