#pragma once
#include "engine/anim/Tween.h"
#include "engine/ui/Widgets.h"
#include "tutorial/TutorialBuilder.h"

namespace Bramblewick::Tutorial {

// The arrows of lessons, of which at most one is seen.
class TutorialArrows : public BaseBehaviour {
public:
    void Show(const TutorialBuilder& request);
    void Hide();
    COMPONENT(TutorialArrows, BaseBehaviour)
    REFLECT(simple, swap, arrow45, longArrow, large)

private:
    Engine::SceneObject* Find(ArrowType type) const;
    void ShowText(Engine::SceneObject& arrow, const TutorialBuilder& request);
    // Each with its picture as a child; those that carry words with a "Text" beside it.
    Engine::Link<Engine::SceneObject> simple{this}, swap{this}, arrow45{this}, longArrow{this}, large{this};
    Engine::Tween rocking;
};

}
