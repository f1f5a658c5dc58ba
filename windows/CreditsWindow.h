#pragma once
#include "engine/anim/Tween.h"
#include "framework/core/SceneObjectPool.h"
#include "ui/WindowBehaviour.h"

namespace Bramblewick {

// The two dogs that watch the credits.
struct ICreditsDogs {
    virtual Engine::SceneObject& SceneObject() = 0;

protected:
    ~ICreditsDogs() = default;
};

class CreditsDogsBehaviour : public Engine::Component, public ICreditsDogs {
public:
    Engine::SceneObject& SceneObject() override { return object(); }
    COMPONENT(CreditsDogsBehaviour, Engine::Component, ICreditsDogs)
};

// Who made what: the texts credits_string_1, _2 ... go by from below, again and again. "[title]" makes a line a
// heading; "[iconStudio]" and "[iconPublisher]" are pictures.
class CreditsWindow : public WindowBehaviour {
public:
    void Show() override;
    void Hide(const Callback<>& onHide = {}) override;
    void Closed() override;
    COMPONENT(CreditsWindow, WindowBehaviour)
    REFLECT(viewPlace, allStrings, nameElement, titleElement, logoStudioElement, logoPublisherElement,
        DogsObjectPoolKey, DogsSpawnPosition)
protected:
    void OnAwake() override;

private:
    void CreateElements();
    Engine::SceneObject& CreateElement(const std::string& line);
    void Scroll(float y);
    void Stop();

    Engine::Dependency<SceneObjectPool> objectPool{this};
    Engine::Link<Engine::SceneObject> viewPlace{this};   // by its height the list keeps its distance and pace
    Engine::Link<Engine::SceneObject> allStrings{this};  // the list, which moves
    Engine::Link<Engine::SceneObject> nameElement{this}, titleElement{this}, logoStudioElement{this},
        logoPublisherElement{this};     // one line of each kind, to be copied
    std::string DogsObjectPoolKey;      // and the path of their template
    Engine::Vec3 DogsSpawnPosition{0};  // below the window's panel
    std::vector<Engine::SceneObject*> elements;
    std::string shownLocale;
    Engine::Tween motion;
    ICreditsDogs* creditsDogs = nullptr;
};

}
