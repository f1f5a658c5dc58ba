#include "cheats/CheaterView.h"
#include "cheats/Module.h"
#include "cheats/Rows.h"
#include "engine/base/Files.h"
#include "engine/console/Console.h"
#include "farm/world/FarmHandlers.h"
#include "framework/core/CrashPolicy.h"
#include "framework/core/Log.h"
#include "services/DebugStorageController.h"
#include "services/GameBehaviourController.h"
#include "services/sdk/Publisher.h"
#include "ui/SystemWindow.h"
#include "ui/UiManager.h"
#include <imgui/imgui.h>
#include <malloc.h>

namespace Bramblewick::Cheater {

class MiscCheaterModule : public CheaterModule {
    std::string Name() const override { return "Other"; }
    void Activate() override {
        Cheats = {
            {"Show Debug Console",
                [this] {
                    cheater->SetShown(false);
                    Engine::Console::Of(*this).Show();
                }},
            {"Update", [this] { ShowMessage("oldclientversion", [this] { publisher->Update(); }); }},
            {.OnDraw = [this] { DrawTime(); }},
            {"Send debug log", [this] { SendLog(); }},
            {"GC collect", [] { malloc_trim(0); }},  // what is freed goes back to the system
            {"Throw exception", [] { throw std::runtime_error("Thrown by a developer"); }},
            {"Show system window", [this] { ShowMessage("session_conflict", [] {}); }},
            {"Dump game state", [this] { saves->DumpSave(); }},
            {.OnDraw = [this] { DrawReset(); }},
        };
    }

    // The game starts anew when it is answered.
    void ShowMessage(const char* type, std::function<void()> before) {
        auto submit = [this, before = std::move(before)] {
            before();
            GameBehaviourController::Restart(world(), true);
        };
        uiManager->ShowSystemWindow(
            {.Data = SystemWindow::Data{.type = type}, .OnSubmitCallback = {this, submit}}, TargetDialog::NEW);
    }

    void DrawTime() {
        auto& scheduler = world().scheduler;
        Caption("Time");
        char text[16];
        std::snprintf(text, sizeof text, "%gx", scheduler.TimeScale());
        if (int step = StepLabel(text))
            scheduler.SetTimeScale(
                std::clamp(std::floor((scheduler.TimeScale() + float(step) * 0.3f) * 10) / 10, 0.2f, 3.0f));
        if (RowButton("Reset"))
            scheduler.SetTimeScale(1);
    }

    void SendLog() {
        auto path = world().dataFolder + "/tmplog.html";
        if (!Engine::Console::Of(*this).ExportHtml(path))
            return Log::Error("The log can't be written");
        sender->SendLog(Engine::ReadFile(path).value_or(""),
            [](bool sent) { Log::Info("Sending log {0}", sent ? "successful" : "failed"); });
    }

    void DrawReset() {
        ImGui::PushID("reset");
        Caption("Reset game state");
        bool has = saves->HasSaveForLevel(sagaLevel);
        sagaLevel = std::max(1, sagaLevel + StepLabel(std::to_string(sagaLevel), has));
        if (RowButton("Reset game state") && !saves->ResetSaveToLevel(sagaLevel))
            Log::Warning("There is no dump of level {0}", sagaLevel);
        ImGui::PopID();
    }

    int sagaLevel = 1;
    Dependency<LogSender> sender{this};
    Dependency<UiManager> uiManager{this};
    Dependency<DebugStorageController> saves{this};
    Dependency<PublisherGeneral> publisher{this};
};

class SceneCheaterModule : public CheaterModule {
    std::string Name() const override { return "Teleport"; }
    void Activate() override {
        Cheats = {
            {"Farm", [this] { farms->LoadFarm(Farm::FarmId::Farm); }},
            {"Tropical", [this] { farms->LoadFarm(Farm::FarmId::TropicalFarm); }},
        };
    }
    Dependency<Farm::MyFarmLoader> farms{this, "MyFarm"};
};

void MiscCheats(Injectables& module) {
    module.Record<SceneCheaterModule, CheaterModule>();
    module.Record<MiscCheaterModule, CheaterModule>();
}

}
