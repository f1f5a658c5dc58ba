/*
 * Turns the condition records of the triggers' database into objects that can say whether they
 * pass. Condition::Generate picks the class by type, and joints build their children through it
 * again, so a record becomes a tree. Names are resolved while the tree is built, which is when a
 * wrong one throws. From then on IsReady only reads, either parameters or what a condition has
 * kept, while OnEventHappened and OnTriggerDisposed bring the news that event conditions keep
 * until Reset.
 */
#include "triggers/Conditions.h"

namespace Bramblewick::Triggers {

using Getter = TriggerParametersGetter;
using Info = TriggersDB::Condition;

namespace {

// Null both for a child that the record leaves out and for one whose type has no row in the table
// of Generate. That is why the joints below test their children before each use.
std::unique_ptr<Condition> GenerateChild(const std::unique_ptr<Info>& child) {
    return child ? Condition::Generate(*child) : nullptr;
}

// The reference points into the record and holds only as long as that does. An empty text is
// accepted; only a missing one throws.
const std::string& Text(const Info& info) {
    Lodestar::Check::NotNull<Lodestar::InvalidOperationException>(
        info.stringValue, "The condition on {0} has no stringValue", info.valueKey);
    return *info.stringValue;
}

// ---- conditions of conditions ----

class PairCondition : public Condition {
public:
    explicit PairCondition(const Info& info)
        : left(GenerateChild(info.leftHandCondition)), right(GenerateChild(info.rightHandCondition)),
          linkChildren(info.linkChildConditions) {}
    void Reset() override {
        for (auto* child : {left.get(), right.get()})
            if (child)
                child->Reset();
    }
    void OnEventHappened(TriggerEvents event, int count, const Getter& parameters) override {
        Tell(parameters, [&](Condition& child) { child.OnEventHappened(event, count, parameters); });
    }
    void OnTriggerDisposed(const std::string& trigger, const Getter& parameters) override {
        Tell(parameters, [&](Condition& child) { child.OnTriggerDisposed(trigger, parameters); });
    }

protected:
    // Either may be null. What that means is up to the derived class: And fails, Or looks at the
    // other side.
    std::unique_ptr<Condition> left, right;

private:
    // Only children that live by events hear anything. Linked ones only while a value at the other side
    // passes.
    template <class F> void Tell(const Getter& parameters, F&& tell) {
        // Take an event that is needed twice, beside a number that doesn't pass yet. Linked, an
        // event that comes now is dropped and the count stays 0; unlinked, it becomes 1. A partner
        // that lives by events itself never holds the other back, or two events could each wait
        // for the other.
        auto hears = [&](const Condition* child, const Condition* partner) {
            if (!child || !child->IsEventBasedCondition())
                return false;
            return !linkChildren || !partner || partner->IsEventBasedCondition() || partner->IsReady(parameters);
        };
        if (hears(left.get(), right.get()))
            tell(*left);
        if (hears(right.get(), left.get()))
            tell(*right);
    }
    bool linkChildren;
};

class AndCondition : public PairCondition {
public:
    using PairCondition::PairCondition;
    // With a child missing it never passes.
    bool IsReady(const Getter& parameters) const override {
        return left && right && left->IsReady(parameters) && right->IsReady(parameters);
    }
    // Holds only when both sides live by events. A pair of an event and a value therefore hears
    // nothing when it stands inside another pair, as Tell passes it by.
    bool IsEventBasedCondition() const override {
        return left && right && left->IsEventBasedCondition() && right->IsEventBasedCondition();
    }
};

class OrCondition : public PairCondition {
public:
    using PairCondition::PairCondition;
    // A missing side is ignored, and with both missing it never passes. It keeps the inherited
    // answer that it isn't event-based, so an Or inside another pair is told nothing, even if both
    // its sides are events.
    bool IsReady(const Getter& parameters) const override {
        return (left && left->IsReady(parameters)) || (right && right->IsReady(parameters));
    }
};

class NotCondition : public Condition {
public:
    // Only the left child counts; a right one in the record is ignored.
    explicit NotCondition(const Info& info) : nested(GenerateChild(info.leftHandCondition)) {}
    // Passes when there is nothing to deny. Over an event it passes from the start, since none has
    // been counted yet, and stops passing once enough have come.
    bool IsReady(const Getter& parameters) const override { return !nested || !nested->IsReady(parameters); }
    void Reset() override {
        if (nested)
            nested->Reset();
    }
    void OnEventHappened(TriggerEvents event, int count, const Getter& parameters) override {
        if (nested)
            nested->OnEventHappened(event, count, parameters);
    }
    void OnTriggerDisposed(const std::string& trigger, const Getter& parameters) override {
        if (nested)
            nested->OnTriggerDisposed(trigger, parameters);
    }

private:
    std::unique_ptr<Condition> nested;
};

// ---- what has happened ----

class EventCondition : public Condition {
public:
    // Throws when the record names an event that the game doesn't know.
    explicit EventCondition(const Info& info)
        : eventKey(Named<TriggerEvents>(info.valueKey)), neededForReadiness(info.neededForReadiness) {}
    bool IsReady(const Getter&) const override { return value >= neededForReadiness; }
    void Reset() override { value = 0; }
    // Adds up counts, not calls: if 3 are needed, two calls with a count of 2 make 4, and it
    // passes.
    void OnEventHappened(TriggerEvents event, int count, const Getter&) override {
        if (event == eventKey)
            value += count;
    }
    bool IsEventBasedCondition() const override { return true; }
    // Usually one event is enough to wait for. If none is needed the condition passes already, and
    // any event may carry the trigger on, so it asks for all of them. The value of the event is
    // its place in the set, which has room for 128.
    EventSet Awaited() const override {
        return IsReadyAtOnce() ? Condition::Awaited() : EventSet().set(std::size_t(eventKey));
    }

private:
    bool IsReadyAtOnce() const { return neededForReadiness <= 0; }
    TriggerEvents eventKey;
    int neededForReadiness, value = 0;
};

class TriggerDisposedCondition : public Condition {
public:
    explicit TriggerDisposedCondition(const Info& info) : valueKey(info.valueKey) {}
    bool IsReady(const Getter&) const override { return isReady; }
    void Reset() override { isReady = false; }
    // Once the right trigger has gone this stays true, whichever others follow, until Reset.
    void OnTriggerDisposed(const std::string& trigger, const Getter&) override { isReady |= trigger == valueKey; }
    bool IsEventBasedCondition() const override { return true; }
    // No event changes it: the end of a trigger is told by a call of its own.
    EventSet Awaited() const override { return {}; }

private:
    std::string valueKey;
    bool isReady = false;
};

// ---- parameters ----

// Also of optional values: one that is absent equals only another that is.
template <class T> bool Compare(const T& value, ComparisonType comparison, const T& target) {
    switch (comparison) {
    case ComparisonType::Equals: return value == target;
    case ComparisonType::NotEquals: return value != target;
    case ComparisonType::More: return value > target;
    case ComparisonType::Less: return value < target;
    case ComparisonType::MoreOrEqual: return value >= target;
    case ComparisonType::LessOrEqual: return value <= target;
    }
    // For a comparison that is none of the six, which never passes.
    return false;
}

// For kinds that have no order.
template <class T> bool CompareEqual(const T& value, ComparisonType comparison, const T& target) {
    // Relies on Equals and NotEquals standing first in the enumeration. Any other comparison fails
    // here, whatever the values are.
    return comparison <= ComparisonType::NotEquals && Compare(value, comparison, target);
}

// The parameter that stands in the place of a literal target, if `name` is one.
template <class K> std::optional<K> OtherParameter(const std::string& name) {
    auto value = Engine::TypeOf<K>().ValueOfName(name);
    return value ? std::optional(K(*value)) : std::nullopt;
}

// The getter is part of the type, so whole numbers and fractions share this code, each with its
// own parameters.
template <class K, class T, std::optional<T> (Getter::*Get)(K) const> class NumberCondition : public Condition {
public:
    NumberCondition(const Info& info, T literal, bool mayNameOther)
        : valueKey(Named<K>(info.valueKey)), comparison(info.comparison), target(literal) {
        // Text runs before mayNameOther is looked at. So a number condition needs a stringValue
        // even when it compares with a plain literal, and throws without one.
        if (auto other = OtherParameter<K>(Text(info)); mayNameOther)
            targetKey = other;
    }
    // The other parameter is read anew each time, so the target moves with it: a value of 5 is
    // More while the other is 3, and no longer once that reaches 5. If either is absent the
    // condition fails, even for NotEquals.
    bool IsReady(const Getter& parameters) const override {
        auto value = (parameters.*Get)(valueKey);
        auto wanted = targetKey ? (parameters.*Get)(*targetKey) : std::optional(target);
        return value && wanted && Compare(*value, comparison, *wanted);
    }

private:
    K valueKey;
    ComparisonType comparison;
    T target;
    std::optional<K> targetKey;
};

using IntNumber = NumberCondition<TriggerIntParameters, int, &Getter::GetIntParameter>;
class IntValueCondition : public IntNumber {
public:
    // The text is taken for a parameter only if intValue holds the special value otherParameter;
    // otherwise intValue is the target.
    explicit IntValueCondition(const Info& info)
        : IntNumber(info, info.intValue, info.intValue == Info::otherParameter) {}
};

using FloatNumber = NumberCondition<TriggerFloatParameters, float, &Getter::GetFloatValue>;
class FloatValueCondition : public FloatNumber {
public:
    // There is no special value here: a text that names a float parameter always wins over
    // floatValue.
    explicit FloatValueCondition(const Info& info) : FloatNumber(info, info.floatValue, true) {}
};

class BoolValueCondition : public Condition {
public:
    explicit BoolValueCondition(const Info& info)
        : valueKey(Named<TriggerBoolParameters>(info.valueKey)), comparison(info.comparison), target(info.boolValue) {}
    bool IsReady(const Getter& parameters) const override {
        // Unlike with numbers, an absent value passes NotEquals, because it differs from any
        // target.
        return CompareEqual(parameters.GetBoolValue(valueKey), comparison, std::optional(target));
    }

private:
    TriggerBoolParameters valueKey;
    ComparisonType comparison;
    bool target;
};

class StringValueCondition : public Condition {
public:
    // targetKey is made from the member target, which must therefore stay declared before it.
    explicit StringValueCondition(const Info& info)
        : valueKey(Named<TriggerStringParameters>(info.valueKey)), comparison(info.comparison), target(Text(info)),
          targetKey(OtherParameter<TriggerStringParameters>(target)) {}
    bool IsReady(const Getter& parameters) const override {
        // If both parameters are absent they count as equal.
        return CompareEqual(parameters.GetStringValue(valueKey), comparison,
            targetKey ? parameters.GetStringValue(*targetKey) : std::optional(target));
    }

private:
    TriggerStringParameters valueKey;
    ComparisonType comparison;
    std::string target;
    std::optional<TriggerStringParameters> targetKey;
};

class SetValueCondition : public Condition {
public:
    // A missing text becomes an empty one here and doesn't throw, in contrast to Text.
    explicit SetValueCondition(const Info& info)
        : setKey(Named<TriggerSetParameters>(info.valueKey)), comparison(info.comparison),
          value(info.stringValue.value_or("")) {}
    bool IsReady(const Getter& parameters) const override {
        // Equals asks whether the set contains the value, NotEquals whether it doesn't.
        return CompareEqual(parameters.IsContainedInSet(setKey, value), comparison, true);
    }

private:
    TriggerSetParameters setKey;
    ComparisonType comparison;
    std::string value;
};

template <class T> std::unique_ptr<Condition> Make(const Info& info) { return std::make_unique<T>(info); }

}

std::unique_ptr<Condition> Condition::Generate(const Info& info) {
    // A new kind needs its row here, or records of its type yield null.
    static constexpr std::pair<ConditionType, std::unique_ptr<Condition> (*)(const Info&)> kinds[] = {
        {ConditionType::And, Make<AndCondition>},
        {ConditionType::Or, Make<OrCondition>},
        {ConditionType::Not, Make<NotCondition>},
        {ConditionType::Event, Make<EventCondition>},
        {ConditionType::IntValue, Make<IntValueCondition>},
        {ConditionType::FloatValue, Make<FloatValueCondition>},
        {ConditionType::BoolValue, Make<BoolValueCondition>},
        {ConditionType::StringValue, Make<StringValueCondition>},
        {ConditionType::SetValue, Make<SetValueCondition>},
        {ConditionType::TriggerDisposed, Make<TriggerDisposedCondition>},
    };
    for (auto& [type, make] : kinds)
        if (type == info.type)
            return make(info);
    // The constructor of Trigger makes an exception of this. Inside a joint it is merely a missing
    // child.
    return nullptr;
}

}
