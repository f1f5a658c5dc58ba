#include "cheats/CheaterModule.h"
#include "cheats/Feedback.h"
#include "cheats/Module.h"
#include "cheats/Rows.h"
#include <imgui/imgui.h>
#include <imgui/imgui_stdlib.h>

namespace Bramblewick::Cheater {

// The game stands still while a note about it is written.
class FeedbackCheaterModule : public CheaterModule {
    std::string Name() const override { return "Feedback"; }
    CheaterModuleType Type() const override { return CheaterModuleType::Custom; }
    void OnSelect() override { world().scheduler.SetTimeScale(0); }
    void OnDeselect() override {
        world().scheduler.SetTimeScale(1);
        message.clear();
    }
    void DrawCustomModule() override {
        ImGui::InputTextMultiline("##note", &message, {-1, RowHeight() * 3});
        if (RowButton("Note"))
            feedback->Send(message);
        ImGui::TextWrapped("%s", feedback->outcome.c_str());
    }
    std::string message;
    Dependency<Feedback> feedback{this};
};

void FeedbackCheats(Injectables& module) {
    module.Singleton<Feedback>();
    module.Record<FeedbackCheaterModule, CheaterModule>();
}

}
