#include "windows/CreditsWindow.h"
#include "text/Strings.h"

namespace Bramblewick {

using namespace Engine;

void CreditsWindow::OnAwake() {
    WindowBehaviour::OnAwake();
    CreateElements();
}

void CreditsWindow::CreateElements() {
    for (auto* element : std::exchange(elements, {}))
        element->Destroy();
    auto& strings = Strings::Of(world());
    shownLocale = strings.CurrentLocale();
    float height = 0;
    for (int i = 1; strings.Has("credits_string_" + std::to_string(i)); ++i) {
        auto& element = CreateElement(strings.Get("credits_string_" + std::to_string(i)));
        elements.push_back(&element);
        height += element.rect()->sizeDelta.y;
    }
    allStrings->rect()->sizeDelta.y = height;
    float top = height / 2;
    for (auto* element : elements) {
        auto& rect = *element->rect();
        rect.anchoredPosition = {0, top - rect.sizeDelta.y / 2};
        top -= rect.sizeDelta.y;
    }
}

SceneObject& CreditsWindow::CreateElement(const std::string& line) {
    auto create = [this](const SceneObject& kind, const std::string& words = {}) -> SceneObject& {
        auto& element = *InstantiateSceneObject(&kind, allStrings.get());
        element.SetActive(true);
        if (auto* text = element.GetComponent<Text>())
            text->SetText(words);
        return element;
    };
    if (line == "[iconStudio]")
        return create(*logoStudioElement);
    if (line == "[iconPublisher]")
        return create(*logoPublisherElement);
    static constexpr std::string_view idTitle = "[title]";
    auto words = line;
    for (auto at = words.find(idTitle); at != words.npos; at = words.find(idTitle))
        words.erase(at, idTitle.size());
    return create(words == line ? *nameElement : *titleElement, words);
}

void CreditsWindow::Show() {
    WindowBehaviour::Show();
    if (shownLocale != Strings::Of(world()).CurrentLocale())
        CreateElements();
    Stop();
    if (auto* dogs = world().scenes.FindTemplate(DogsObjectPoolKey)) {
        creditsDogs = objectPool->Get<ICreditsDogs>(DogsObjectPoolKey, *dogs, viewPlace->parent());
        creditsDogs->SceneObject().rect()->anchoredPosition = Vec2(DogsSpawnPosition);
    }
    // A second a line, on real time: a paused level stays paused.
    float view = viewPlace->rect()->sizeDelta.y, list = allStrings->rect()->sizeDelta.y;
    float way = view + (view + list) / 2;
    float lead = view * 1.5f;  // the first round begins with the first line in the middle: nobody waits for it
    motion = Tween::Value(this, 0, 2 * way, float(elements.size()),
        [this, way, lead](float gone) { Scroll(std::fmod(lead + gone, 2 * way) - way); })
                 .Eased(Ease::Linear)
                 .Looped(-1)
                 .RealTime();
    Scroll(lead - way);
}

// What is far from view costs nothing.
void CreditsWindow::Scroll(float y) {
    allStrings->SetLocalPosition({0, y, 0});
    float view = viewPlace->rect()->sizeDelta.y;
    for (auto* element : elements)
        element->SetActive(std::abs(element->rect()->anchoredPosition.y + y) <= view);
}

void CreditsWindow::Stop() {
    motion.Kill();
    if (auto* dogs = std::exchange(creditsDogs, nullptr))
        objectPool->Put(dogs->SceneObject());
}

void CreditsWindow::Hide(const Callback<>& onHide) {
    Stop();
    WindowBehaviour::Hide(onHide);
}

void CreditsWindow::Closed() {
    Stop();
    WindowBehaviour::Closed();
}

}
