#pragma once
#include "engine/base/Random.h"
#include "match3/mechanics/Match3GameController.h"
#include "tutorial/TutorialHand.h"

namespace Engine {
class Camera;
}
namespace Bramblewick::Match3 {
class Match3GameDesign;
namespace View {
class FieldView;
}
}

namespace Bramblewick::Tutorial {

// A small level that plays itself in a picture, over and over: a hand makes the best move until there are none left.
// Rules and views are the game's own, so it shows what will happen. It needs the scene "Match", whose pool it shares.
class LevelFilm : public BaseBehaviour {
public:
    void Play(std::string_view name);  // films/NAME.json, a level

    LevelFilm();
    ~LevelFilm();
    COMPONENT(LevelFilm, BaseBehaviour)
    REFLECT(picture, hand)
protected:
    void OnEnable() override;
    void OnDisable() override;
    void OnUpdate() override;

private:
    void Open();  // what it costs is there only while it is seen
    void Close();
    Engine::Routine Roll();
    void Begin();
    void End();
    void Fade(float alpha);
    Engine::Vec2 PlaceOf(Match3::Point cell) const;

    Engine::Link<Engine::Image> picture{this};
    Engine::Link<TutorialHand> hand{this};
    Engine::Dependency<Match3::Match3GameDesign> design{this};
    Match3::StageHolder level;
    Engine::Random random;
    std::unique_ptr<Match3::Match3GameController> game;
    Engine::Ptr<Engine::SceneObject> stage;  // the field with its own camera, out of the player's sight
    Engine::Ptr<Match3::View::FieldView> field;
    Engine::Ptr<Engine::Camera> camera;
};

}
