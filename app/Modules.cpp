#include "app/Modules.h"
#include "framework/link/Module.h"
#include "framework/persistence/Module.h"

namespace Bramblewick {

void FrameworkModule(Injectables& module);
void SdkModule(Injectables& module);
void ServicesModule(Injectables& module);
void ContentModule(Injectables& module);
void TextModule(Injectables& module);
void SoundModule(Injectables& module);
void UiElementsModule(Injectables& module);
void UiModule(Injectables& module);
void UiRewardsModule(Injectables& module);
void UiLoadingModule(Injectables& module);
void Match3FlowModule(Injectables& module);
void Match3ViewModule(Injectables& module);
void EconomyModule(Injectables& module);
void StoreModule(Injectables& module);
void LevelRewardsModule(Injectables& module);
void BoostersModule(Injectables& module);
void TriggersModule(Injectables& module);
void FarmWorldModule(Injectables& module);
void FarmFiguresModule(Injectables& module);
void FarmTerrainModule(Injectables& module);
void FarmAnimalsModule(Injectables& module);
void FarmBuildingsModule(Injectables& module);
void FarmDecorationsModule(Injectables& module);
void FarmCareModule(Injectables& module);
void FarmUiModule(Injectables& module);
void FarmBillboardModule(Injectables& module);
void FarmViewModule(Injectables& module);
void TutorialModule(Injectables& module);
void Match3TutorialModule(Injectables& module);
void EventsModule(Injectables& module);
void AdventureModule(Injectables& module);
void AdventureUiModule(Injectables& module);
void AdventureMapModule(Injectables& module);
void FarmTutorialModule(Injectables& module);
void CheatsModule(Injectables& module);
void StartModule(Injectables& module);
void WindowsModule(Injectables& module);

const std::vector<Lodestar::Module>& AllModules() {
    static const std::vector<Lodestar::Module> modules{
        FrameworkModule,
        Lodestar::PersistenceModule,
        Lodestar::LinkModule,
        SdkModule,
        ServicesModule,
        ContentModule,
        TextModule,
        SoundModule,
        UiElementsModule,
        UiModule,
        UiRewardsModule,
        UiLoadingModule,
        TriggersModule,
        EconomyModule,
        StoreModule,
        LevelRewardsModule,
        BoostersModule,
        Match3FlowModule,
        Match3ViewModule,
        FarmWorldModule,
        FarmFiguresModule,
        FarmTerrainModule,
        FarmAnimalsModule,
        FarmBuildingsModule,
        FarmDecorationsModule,
        FarmCareModule,
        FarmUiModule,
        FarmBillboardModule,
        FarmViewModule,
        TutorialModule,
        Match3TutorialModule,
        EventsModule,
        AdventureModule,
        AdventureUiModule,
        AdventureMapModule,
        FarmTutorialModule,
        CheatsModule,
        StartModule,
        WindowsModule,
    };
    return modules;
}

}
