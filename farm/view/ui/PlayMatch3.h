#pragma once

namespace Bramblewick::Farm::UI {

// The button of a home that starts its next level.
struct PlayMatch3 {
    virtual bool Interactable() const = 0;
    virtual void SetInteractable(bool interactable) = 0;
    virtual void Hide() = 0;
    virtual void Show() = 0;
    virtual void UpdateData() = 0;  // the next level may be another one

protected:
    ~PlayMatch3() = default;
};

}
