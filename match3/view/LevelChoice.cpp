#include "match3/view/LevelChoice.h"
#include "match3/mechanics/Module.h"

namespace Bramblewick::Match3::View {

int LevelChoice::MaxProceedLevel() const { return design->settings.maxProceedLevel; }

}
