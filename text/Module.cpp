#include "framework/core/Injectables.h"
#include "framework/core/OfWorld.h"
#include "text/StringsController.h"
#include "text/TextInitializer.h"

namespace Bramblewick {

void TextModule(Injectables& module) {
    module.Provider<OfWorld<Strings>, Strings>();
    module.Singleton<StringsController>();
    module.Component<TextInitializer, StringIdTextComponent>();
}

}
