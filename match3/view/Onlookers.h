#pragma once
#include "engine/anim/Tween.h"
#include "engine/render/Renderer.h"
#include "framework/core/BaseBehaviour.h"
#include "framework/core/Reference.h"
#include "match3/model/Services.h"

namespace Bramblewick::Match3 { class Field; }

namespace Bramblewick::Match3::View {

class FieldView;

// The farm's animals that watch a level from the ledges of the field's missing corners, and cheer.
class Onlookers : public BaseBehaviour, public Match3Dogs {
public:
    void Place(const Field& field);             // one on each side where there is room; none on a full board
    void Happy() override { Cheer(2); }
    void OnBonusActivated() override { Cheer(1); }
    void OnWin() override { Cheer(4); }
    int Count() const { return int(animals.size()); }
    COMPONENT(Onlookers, BaseBehaviour, Match3Dogs)
    REFLECT(kinds, size)
private:
    struct Animal { Ptr<Engine::SceneObject> object; double restsAt = 0; };
    void Add(Engine::Vec3 foot, bool left, float room);
    void Cheer(int hops);
    Engine::Routine Hop(Engine::Ptr<Engine::SceneObject> animal, int hops, float delay);
    Reference<FieldView> view{this};
    std::vector<std::string> kinds{"dog", "chick2", "cat", "rabbit", "pig", "sheep", "duck", "goat"};
    float size = 0.42f;                         // of the farm's own
    std::vector<Animal> animals;
    int level = 0;
};

}
