#pragma once
#include "framework/core/Check.h"
#include "triggers/TriggersDB.h"
#include "triggers/TriggerSystem.h"
#include <bitset>

namespace Bramblewick::Triggers {

// One of the things that must have happened, or must be so, before a trigger is ready. Each kind is a class
// in Conditions.cpp and a row of the table there.
class Condition {
public:
    virtual ~Condition() = default;
    virtual bool IsReady(const TriggerParametersGetter& parameters) const = 0;
    virtual void Reset() {}
    virtual void OnEventHappened(TriggerEvents, int /*count*/, const TriggerParametersGetter&) {}
    virtual void OnTriggerDisposed(const std::string& /*trigger*/, const TriggerParametersGetter&) {}
    // Changes only by what it is told; others are read from parameters.
    virtual bool IsEventBasedCondition() const { return false; }

    // The events that can change whether it passes; only these reach it. Values may depend on a parameter
    // that nobody watches, so they are asked at each.
    using EventSet = std::bitset<128>;
    virtual EventSet Awaited() const { return EventSet().set(); }

    // Nothing for a type that has no condition. Throws InvalidOperationException when the database names what
    // there isn't.
    static std::unique_ptr<Condition> Generate(const TriggersDB::Condition& info);
};

// The member of an enumeration by its exact name. Throws InvalidOperationException when there is none.
template <class E> E Named(const std::string& name) {
    if (auto value = Engine::TypeOf<E>().ValueOfName(name))
        return E(*value);
    throw Lodestar::InvalidOperationException('"' + name + "\" is not among the " + Engine::typeId<E>.FullName());
}

}
