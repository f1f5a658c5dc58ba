#include "farm/view/billboard/AnimalTables.h"
#include "farm/view/billboard/BillboardButton.h"
#include "farm/view/billboard/BillboardController.h"
#include "farm/view/billboard/BillboardWindow.h"
#include "farm/view/billboard/ShopController.h"
#include "farm/view/billboard/ShopPanel.h"
#include "framework/core/Injectables.h"

namespace Bramblewick {

void FarmBillboardModule(Injectables& module) {
    using namespace Farm::Billboard;
    using namespace Farm::Shop;
    module.Singleton<ShopController, NewShopItemsInfo, ShopItemsInfo, ShopBehaviour, NotifiedAnimalsHandler>();
    module.Singleton<BillboardController, BillboardControllerHandler, BillboardControllerBuildingHandler,
        BillboardControllerAnimalHandler>();
    module.Singleton<AnimalTables>();
    module.SingletonAsset<BillboardSettings>("GameDesign/BillboardSettings", "farm/base_db");
    module.SceneSingletonAsset<BillboardIconsSettings>("BillboardIconsSettings", "farm/base_db");
    module
        .Component<BillboardButton, BillboardBehaviour, BillboardWindow, BillboardWindowItem, BillBoardWindowReward>();
    module.Component<Farm::UI::ShopTab, Farm::UI::ShopListElement, Farm::UI::ShopPlaceLine>();
}

}
