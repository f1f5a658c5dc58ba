#include "match3/mechanics/BlockerRecoverMechanic.h"
#include "match3/mechanics/FieldModifications.h"

namespace Bramblewick::Match3 {

using namespace FieldModifications;

void BlockerRecoverMechanic::Process() {
    field.ForEach([&](Point p, const Chip&, const Cell& c) {
        if (c.Blocker.IsTypeOf(BlockerType::Lily) && c.Blocker.Value() == 1)
            level.Modify(RestoreBlocker{p, 1});
    });
}

}
