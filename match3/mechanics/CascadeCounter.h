#pragma once
#include "match3/mechanics/FieldMechanic.h"

namespace Bramblewick::Match3 {

enum class CascadeSize : std::int8_t { Empty, Small, Medium, Large };

struct CascadeCounter : FieldMechanic {  // the chips that one move destroys
    using FieldMechanic::FieldMechanic;
    void BeginCount() {
        if (!active) {
            active = true;
            destroyed = 0;
        }
    }
    void EndCount() { active = false; }
    void Process();
    int GetResult() const { return destroyed; }
    CascadeSize GetCascadeSize(int count) const;

private:
    int destroyed = 0;
    bool active = false;
};

}
