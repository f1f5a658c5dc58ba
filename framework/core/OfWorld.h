#pragma once
#include "framework/core/Container.h"

namespace Bramblewick {

// For Dependency fields: a service of the world, which is there before the core and outlives it.
//     module.Provider<OfWorld<Strings>, Strings>();
template <class T> struct OfWorld : EngineDI::AbstractProvider<T> {
    T* CreateObject(EngineDI::Container& container) override { return &T::Of(container.world()); }
};

}
