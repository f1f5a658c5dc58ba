#pragma once
#include "framework/core/BaseBehaviour.h"
#include "framework/core/Reference.h"
#include "match3/mechanics/Match3GameController.h"
#include "match3/view/LevelChoice.h"

namespace Bramblewick::Match3 {
class Match3GameDesign;
class Match3Loader;
}

namespace Bramblewick::Match3::View {

class FieldView;
class Match3BackgroundSettings;
class Match3InputBehaviour;
class LevelAudio;

// Plays levels in the scene "Match", one after another: joins the rules to the picture, the fingers and the HUD, and
// gives them their time in each frame.
class MatchLevel : public BaseBehaviour {
public:
    void Play(const LevelStart& start);                        // anew, in place of the one that is being played
    void End();                                                // everything back to the pool
    Match3GameController* Game() const { return game.get(); }  // nullptr: none is being played
    int Number() const { return number; }
    const std::string& Skin() const { return skin; }

    Event<> onLevelStarted;  // its views stand; Game() is there
    Event<Match3GameController::Outcome>
        onLevelEnd;  // also OutOfMoves: more of them may be given, see Game()->Continue
    const Match3Assets& Assets() const;

    MatchLevel();
    ~MatchLevel();
    COMPONENT(MatchLevel, BaseBehaviour)
protected:
    void OnStart() override;
    void OnUpdate() override;
    void OnDestroy() override;

private:
    Dependency<LevelChoice> choice{this};
    Child<FieldView> view{this};
    Child<Match3InputBehaviour> input{this};
    Dependency<Match3GameDesign> design{this};
    Dependency<Match3Loader> loader{this};
    Reference<Match3BackgroundSettings> backgrounds{this};
    std::unique_ptr<LevelAudio> audio;
    Random random;
    std::unique_ptr<Match3GameController> game;
    int number = 1;
    std::string skin;
};

}
