#pragma once
#include <string>

namespace Bramblewick {

// For rooms that make at run time what lessons point at: GetComponent<TutorialTarget>() of an object whose template
// says "TutorialObject": {"initOnAwake": false}.
struct TutorialTarget {
    virtual void SetName(const std::string& name) = 0;

protected:
    ~TutorialTarget() = default;
};

}
