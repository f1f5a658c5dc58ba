#pragma once
#include "framework/core/BaseBehaviour.h"
#include "framework/core/Reference.h"
#include "match3/mechanics/Match3GameController.h"

namespace Bramblewick::Match3 {
class IMatch3Controller;
class Match3GameDesign;
struct Match3Level;
}

namespace Bramblewick::Match3::View {

class FieldView;
class Match3BackgroundSettings;
class Match3DogsBehaviour;
class Match3InputBehaviour;
class LevelAudio;

// Plays levels in the scene "Match", one after another: joins the rules to the picture, the fingers and the HUD, and
// gives them their time in each frame.
class MatchLevel : public BaseBehaviour {
public:
    void Play();                                               // the started level, in place of what is being played
    void End();                                                // everything back to the pool
    Match3GameController* Game() const { return game.get(); }  // nullptr: none is being played
    int Number() const;
    const std::string& Skin() const;
    const Match3Assets& Assets() const;

    MatchLevel();
    ~MatchLevel();
    COMPONENT(MatchLevel, BaseBehaviour)
protected:
    void OnStart() override;
    void OnUpdate() override;
    void OnDestroy() override;

private:
    Dependency<IMatch3Controller> match3{this};
    Child<FieldView> view{this};
    Child<Match3InputBehaviour> input{this};
    Dependency<Match3GameDesign> design{this};
    Reference<Match3BackgroundSettings> backgrounds{this};
    Reference<Match3DogsBehaviour> dogs{this};
    std::unique_ptr<LevelAudio> audio;
    Random random;
    std::unique_ptr<Match3GameController> game;
    std::shared_ptr<const Match3Level> started;
};

}
