#pragma once
#include "framework/core/BaseBehaviour.h"
#include "framework/core/SceneLoader.h"
#include <set>

namespace Bramblewick {

struct IAssetLoader;

// Makes the windows of a scene ready soon after its arrival, behind the loading screen: reads their templates in small
// steps, and loads the atlases that most of them show, and the loading screen that leads away again. What only a few
// windows show is loaded as they open. When the player leaves, it loads what the next scene shows first.
class PicturesAhead : public BaseBehaviour {
public:
    std::map<std::string, std::vector<std::string>> atlases;  // by the scene's name
    COMPONENT(PicturesAhead, BaseBehaviour)
    REFLECT(atlases, first)
protected:
    void OnStart() override;

private:
    Engine::Routine ReadTemplates();
    Engine::Dependency<IAssetLoader> windows{this};
    Engine::Dependency<SceneLoading::SceneLoader> scenes{this};
    std::map<std::string, std::vector<std::string>> first;  // of the next scene, by its name
};

// On a window whose content is made only as it shows: the atlases of that, so that they are there in time.
class PicturesOfContent : public Engine::Component {
public:
    std::vector<std::string> atlases;
    COMPONENT(PicturesOfContent, Engine::Component)
    REFLECT(atlases)
};

// The atlases, and pictures with a file of their own, that an object shows: "ui", "pictures/logo".
std::set<std::string> PicturesBelow(const Engine::SceneObject& object);

}
