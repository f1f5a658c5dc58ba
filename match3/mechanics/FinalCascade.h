#pragma once
#include "match3/mechanics/Level.h"

namespace Bramblewick::Match3 {

// The show of a won level: moves left become bonuses, all bonuses go off, the board is cleared.
class FinalCascade {
public:
    enum class Kind : std::int8_t { Default, HardLevel, FirstLevel };
    FinalCascade(Level& level, Kind kind) : level(level), field(level.field), kind(kind) {}
    void Start();  // the dogs are glad at once; the first Process comes after "All goals done!"
    bool IsLaunched() const { return state == State::Started; }
    bool Process();  // once a tick; true when it is over
    bool Skip();     // false when there is nothing to skip
private:
    enum class State : std::int8_t { Waiting, Started, Over };
    bool RunStep();  // true: on to the next
    bool CanProcess() const;
    bool IsSeen();  // the last blast, as long as it should be
    void Prepare();
    bool SpawnBonuses();
    bool ActivateBonus();
    Level& level;
    Field& field;
    Kind kind;
    State state = State::Waiting;
    int step = 0;
    long blastAt = 0;  // the last one, in steps of the timeline
};

namespace FieldModifications {
struct FinalCascadeExplosion {
    Point topLeftAngle, damageZone;
    Delays delays{};
    void Modify(Level&);
};
struct FinalCascadeChipCarpet {
    Delays delays{};
    void Modify(Level&);
};
struct FinalCascadeSurpriseBoxActivate {
    Point point;
    Delays delays{};
    void Modify(Level&);
};
struct CoinTrail {
    Point position;
    bool updateMoves = false;
    Delays delays{};
    void Modify(Level&);
};
}

}
