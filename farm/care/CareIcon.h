#pragma once
#include "engine/anim/Tween.h"
#include "engine/ui/Widgets.h"
#include "farm/objects/animals/InteractionIcon.h"
#include "framework/core/BaseBehaviour.h"
#include "framework/core/Reference.h"

namespace Engine {
class Camera;
}
namespace Bramblewick {
class ResourceIcons;
namespace Audio {
class AudioManager;
}
namespace Farm::Camera {
class CameraController;
}
namespace SceneObjectPooling {
class SceneObjectPool;
}
}

namespace Bramblewick::Interactions {

// What all icons of care share: their picture on the panel, and a thing that drops into the world for them and rises
// again at the end.
class CareIcon : public BaseBehaviour, public InteractionIcon {
public:
    Wishes::Resource resource{};
    Engine::Link<Engine::Image> activeIcon{this};
    std::string objectBucket;                        // path of its template; none: nothing drops down
    Engine::Link<Engine::SceneObject> ground{this};  // seen above where it shall stand; none: the icon itself

    void Activate() override;
    void Deactivate() override;
    void OnTap() override {}

    COMPONENT(CareIcon, BaseBehaviour, InteractionIcon)
    REFLECT(resource, activeIcon, objectBucket, ground)
protected:
    void ShowPicture();
    virtual void Place();  // what drops into the world, once the camera has arrived
    virtual void OnBucketPlaced() {}
    Engine::SceneObject* Bucket() const { return bucket.get(); }
    Engine::Camera& Camera() const;
    bool IsCameraFlying() const;  // what is placed now would have the wrong size when it has arrived
    Engine::Vec3 GroundPoint() const;
    // How far the camera is from the animal. Things of care are drawn for ten units, and grow and shrink with it: they
    // look the same beside a chick and a horse.
    float Distance() const;
    float Scale() const;
    // Falls from out of sight to where it is now.
    static void Drop(Engine::SceneObject& object);

    static constexpr float dropHeight = 8, dropTime = 0.5f, dropDelay = 1, leaveTime = 0.2f;

    Engine::Self<Engine::CanvasGroup> canvasGroup{this};
    Dependency<ResourceIcons> resourceIcons{this};
    Dependency<SceneObjectPooling::SceneObjectPool> objectPool{this};
    Dependency<Audio::AudioManager> audioManager{this};

private:
    Engine::Routine Placing();
    Reference<Farm::Camera::CameraController> eye{this};
    Engine::Ptr<Engine::SceneObject> bucket;
    Engine::RoutineHandle placing;
};

// Care that is made of single throws. Each counts from the moment at which it is made.
class ThrowingIcon : public CareIcon {
public:
    void Deactivate() override;
    bool IsDone() const override { return interactionsComplete >= interactionsNeeded; }

    COMPONENT(ThrowingIcon, CareIcon)
protected:
    void Begin(int interactions, float progressSoFar);
    void AdvanceProgress();

    int interactionsNeeded = 1, interactionsComplete = 0;
    float progress = 0;
    Engine::Tween progressTweener;
};

}
