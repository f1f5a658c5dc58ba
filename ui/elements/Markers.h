#pragma once
#include "engine/scene/SceneObject.h"

// Components for templates and scenes that do nothing by themselves. Not placed yet.
namespace Bramblewick {

class DropZone : public Engine::Component {
public:
    enum class Mode { Barn, Gift };
    Mode CurrentMode() const { return mode; }
    void SetCurrentMode(Mode value) { mode = value; }
    COMPONENT(DropZone, Engine::Component)
    REFLECT(mode)
private:
    Mode mode = Mode::Barn;
};
ENUM(DropZone::Mode, Barn, Gift)

class ExplodeColorBottle : public Engine::Component {
public:
    COMPONENT(ExplodeColorBottle, Engine::Component)
};
class RichTextAlpha : public Engine::Component {
public:
    COMPONENT(RichTextAlpha, Engine::Component)
};
class ScreenSpaceIndicators : public Engine::Component {
public:
    COMPONENT(ScreenSpaceIndicators, Engine::Component)
};
class UpgradableBuildingView : public Engine::Component {
public:
    COMPONENT(UpgradableBuildingView, Engine::Component)
};
class AssetBundleManagerBehaviour : public Engine::Component {
public:
    COMPONENT(AssetBundleManagerBehaviour, Engine::Component)
};

}
