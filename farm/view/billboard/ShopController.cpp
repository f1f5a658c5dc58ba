#include "farm/view/billboard/ShopController.h"

namespace Bramblewick::Farm::Shop {

void ShopController::OnInjected() {
    BaseShopController::OnInjected();
    for (std::string id : {"Migration_1_4_0", "Migration_1_4_1"}) {
        AddMigration(id + "_BeforeStart", [this] { Reset(); });
        AddMigration(id + "_Complete", [this] { FillFromFarm(); });
    }
}

}
