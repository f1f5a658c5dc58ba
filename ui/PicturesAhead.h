#pragma once
#include "framework/core/BaseBehaviour.h"
#include <set>

namespace Bramblewick {

struct IAssetLoader;

// Makes the windows of a scene ready soon after its arrival, behind the loading screen: reads their templates, decodes
// their atlases in the background and brings them into video memory, all in small steps.
class PicturesAhead : public BaseBehaviour {
public:
    COMPONENT(PicturesAhead, BaseBehaviour)
    REFLECT(atlases)
protected:
    void OnStart() override;

private:
    Engine::Routine Load();
    void DrawSpeck(const std::string& atlas);
    Engine::Dependency<IAssetLoader> windows{this};
    std::vector<std::string> atlases;  // besides those that the templates name: what windows show by code
};

// The atlases, and pictures with a file of their own, that an object shows: "ui", "pictures/logo".
std::set<std::string> PicturesBelow(const Engine::SceneObject& object);

}
