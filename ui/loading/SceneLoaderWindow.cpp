#include "ui/loading/SceneLoaderWindow.h"

namespace Bramblewick {

using namespace Engine;

void SceneLoaderWindow::ShowPicture(bool matchHint, bool hidden) {
    if (!hidden) {
        artHub->SetActive(!matchHint);
        std::vector<SceneObject*> choice;
        for (auto& object : matchHint ? hintObjects : artObjects)
            if (object)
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
    text->SetText(hintText.empty() ? std::string() : hintText[ChanceForShow(*this).Range(0, int(hintText.size()))]);
}

}
