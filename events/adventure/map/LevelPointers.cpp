#include "events/adventure/map/LevelPointers.h"
#include "engine/console/Console.h"

namespace Bramblewick::Events {

void LevelPointerBehaviour::OnAwake() {
    BaseBehaviour::OnAwake();
    SetIndex(index);
}

void LevelPointerBehaviour::SetIndex(int value) {
    index = value;
    if (text)
        text->text = std::to_string(index);
}

void LevelPointerBehaviour::SetNext(int level) {
    struct Look {
        const char* figure;
        float size, number;
        Engine::Color edge;
    };
    static const Look won{"pointer_done", 1.1f, 0.56f, Engine::Color::Parse("#2C6613")},
        next{"pointer_now", 1.24f, 0.7f, Engine::Color::Parse("#8A4A0C")},
        toCome{"pointer_next", 1.1f, 0.56f, Engine::Color::Parse("#34529A")};
    const Look& look = index < level ? won : index == level ? next : toCome;
    figure->Show(look.figure);
    figure->object().SetLocalScale(Engine::Vec3(look.size, look.size, 1));
    if (glow)
        glow->SetActive(index == level);
    if (!text)
        return;
    text->style.size = look.number;
    text->style.outline = look.number * 0.085f;
    text->style.outlineColor = look.edge;
}

void LevelPointerBehaviour::ShowWithPopup(float delay) {
    DoAfterDelay(delay, [this] {
        SetEnabled(true);
        animator->SetTrigger("Popup");
    });
}

// ---- all of them ----

void LevelPointerProviderBehaviour::OnAwake() {
    BaseBehaviour::OnAwake();
    for (auto& child : object().children()) {
        stages.push_back({child->GetComponentsInChildren<LevelPointerBehaviour>(true), nullptr});
        if (auto* steps = child->FindChild("Steps")) {
            stages.back().Steps = steps->GetComponent<Engine::Animator>();
            steps->SetActive(false);
        }
        for (auto* pointer : stages.back().Pointers)
            pointer->SetEnabled(false);
    }
    Engine::Console::Of(*this).Add(this, "Show_Adventure_Stage", "Its levels pop up: stage from 0, seconds",
        [this](int stage, float duration) { ShowStageWithAnim(stage, duration); });
}

void LevelPointerProviderBehaviour::ShowPointers(int level, bool isNewStage) {
    int first = 1;
    for (auto& stage : stages) {
        for (auto* pointer : stage.Pointers)
            pointer->SetNext(level);
        if (first > level)
            continue;
        const int next = first + int(stage.Pointers.size());
        const bool isNew = isNewStage && level < next;
        if (stage.Steps) {
            stage.Steps->object().SetActive(true);
            if (level == first)
                stage.Steps->Play("pawsteps_popup", 0, 0.0f);
        }
        for (auto* pointer : stage.Pointers)
            if (!isNew || pointer->index == level)
                pointer->SetEnabled(true);
        first = next;
    }
}

void LevelPointerProviderBehaviour::ShowStage(int stage) {
    for (int i = 0; i <= stage && i < int(stages.size()); ++i)
        for (auto* pointer : stages[std::size_t(i)].Pointers)
            pointer->SetEnabled(true);
}

void LevelPointerProviderBehaviour::ShowStageWithAnim(int stage, float duration) {
    if (stage < 0 || stage >= int(stages.size()))
        return;
    auto& pointers = stages[std::size_t(stage)].Pointers;
    for (std::size_t i = 0; i < pointers.size(); ++i)
        pointers[i]->ShowWithPopup(duration / float(pointers.size()) * float(i));
}

}
