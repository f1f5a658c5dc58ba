/*
 * Puts a new label on the shared canvas, which is made from its template when the scene has none
 * yet, and sets it to follow the object.
 */
#include "farm/objects/animals/AddLabel.h"
#include "engine/scene/SceneManager.h"
#include "ui/elements/ViewHelpers.h"

namespace Bramblewick::Farm {

SceneObject* AddLabel(const Template& source, SceneObject& over) {
    auto& scenes = over.world().scenes;
    auto* canvas = scenes.Find("/Labels");
    if (!canvas)
        if (auto* made = scenes.FindTemplate("farm/Labels"))
            canvas = scenes.Instantiate(*made);
    auto* label = scenes.Instantiate(source, canvas);
    if (auto* follower = label->GetComponent<FollowsWorld>())
        follower->Follow(over);
    return label;
}

}
