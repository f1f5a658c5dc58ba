#include "ui/loading/SceneLoaderWindow.h"
#include "text/Strings.h"

namespace Bramblewick {

using namespace Engine;

// What the coming level of the saga teaches; otherwise anything that the player knows by now.
std::vector<SceneObject*> SceneLoaderWindow::Hints() const {
    const int level = saga ? saga->ProceedLevel() : 0;
    const bool isEvent = player && player->InEvent();
    std::vector<SceneObject*> known;
    for (std::size_t i = 0; i < hintObjects.size(); ++i) {
        const int taught = i < hintLevels.size() ? hintLevels[i] : 0;
        if (level && taught == level && !isEvent)
            return {hintObjects[i].get()};
        if (!level || taught < level)
            known.push_back(hintObjects[i].get());
    }
    return known;
}

void SceneLoaderWindow::ShowPicture(bool matchHint, bool hidden) {
    if (player && player->InEvent())
        for (auto& back : backs)
            back->sprite = eventBack;
    if (!hidden) {
        artHub->SetActive(!matchHint);
        std::vector<SceneObject*> choice;
        if (matchHint)
            choice = Hints();
        else
            for (auto& object : artObjects)
                choice.push_back(object.get());
        if (!choice.empty())
            choice[ChanceForShow(*this).Range(0, int(choice.size()))]->SetActive(true);
    }
    fade = Tween::To(textLoadingCanvasGroup.get(), textLoadingCanvasGroup->alpha, 1, 0.5f).RealTime();
}

void SceneLoaderWindow::HidePicture() {
    fade.Kill();
    textLoadingCanvasGroup->alpha = 0;
}

void ProgressBarHint::OnEnable() {
    auto& strings = Strings::Of(world());
    text->SetText(hintText.empty() ? "" : strings.Get(hintText[ChanceForShow(*this).Range(0, int(hintText.size()))]));
}

}
