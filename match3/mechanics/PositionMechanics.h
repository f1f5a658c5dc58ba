#pragma once
#include "match3/mechanics/ExplosionMechanic.h"
#include "match3/mechanics/Level.h"

namespace Bramblewick::Match3 {

// Every way of hurting the board ends here: a position is hit, and the mechanics look at it in the order of the damage
// asset, each for one kind of object. Those that spread look at the four neighbours, too, with a copy of the hit as it
// is after the position itself.
class PositionMechanicsBox {
public:
    explicit PositionMechanicsBox(Level& level);
    void ProcessPosition(const Delays& cause, Point position, ProcessInfo& info);
    ExplosionMechanic explosions;

private:
    using Mechanic = PositionMechanic;
    unsigned ThingsAt(Point p) const;
    bool ShouldProcess(Point p, const ProcessInfo& info, ProcessType layer) const;
    bool ShouldSpread(Mechanic m, const ProcessInfo& info) const;
    bool NeedProcess(Mechanic m, Point p, const ProcessInfo& info) const;
    void Process(Mechanic m, const Delays& cause, Point p, ProcessInfo& info);

    int FindBottle(Point p) const;  // the number of the cell whose bottle this chip fills; -1
    bool HasDismissAround(Point p) const;
    void HitAmanita(const Delays& cause, Point p, const ProcessInfo& info);
    void OpenSurpriseBox(const Delays& cause, Point p);
    void HitContainer(const Delays& cause, Point p, ProcessInfo& info);
    void HitObstacles(const Delays& cause, Point p, const ProcessInfo& info);
    void FindHiddenObjects(const Delays& cause, Point p);

    Level& level;
    Field& field;
};

}
