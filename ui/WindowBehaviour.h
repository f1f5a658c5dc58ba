#pragma once
#include "engine/ui/Widgets.h"
#include "framework/core/BaseBehaviour.h"
#include "framework/core/Callback.h"
#include "framework/core/Reference.h"
#include "ui/WindowAnimation.h"
#include <any>

namespace Bramblewick {

class ButtonBackController;
class DialogManager;

// On a button of a window's template, or on an object around it: a tap submits or cancels the window.
class SubmitButton : public Engine::Component {
public:
    COMPONENT(SubmitButton, Engine::Component)
};
class CancelButton : public Engine::Component {
public:
    COMPONENT(CancelButton, Engine::Component)
};

// Base of every window that UiManager shows by name; one without code of its own is a WindowBehaviour. The
// object is made once in a scene and used again for each opening:
//     void PlayOnWindow::Initialize(const std::any& data) {
//         WindowBehaviour::Initialize(data);  // first
//         auto* given = std::any_cast<Data>(&data);
//         if (!given)
//             return Corrupted();  // it isn't shown then
//         ...
//     }
// What Initialize subscribes to it removes first: onClick.Remove(this), then Add.
class WindowBehaviour : public BaseBehaviour {
public:
    // ---- for the dialog, which alone subscribes; emptied after each opening ----
    Engine::Event<> onShowed, onClosed, onEscape, onSubmit, onCancel, onCorrupted;

    // ---- overrides call the base ----
    virtual void Initialize(const std::any& data);       // each opening; the object is active, but not in view yet
    virtual void UpdateMe() {}                           // each frame while it is shown
    virtual void Show();                                 // also when a window over it has closed
    virtual void Showed();                               // its animation has ended
    virtual void Hide(const Callback<>& onHide = {});    // another one takes its place
    virtual void Close(const Callback<>& onClose = {});  // runs onClose, then leaves; ignored while it moves
    virtual void Closed();
    virtual void Escape();  // the back key
    // What tests, pictures and developers open it with.
    virtual std::any ExampleData() const { return {}; }

    // ---- how a window ends itself ----
    void Submit() { onSubmit(); }
    void Cancel() { onCancel(); }
    void Corrupted() { onCorrupted(); }  // from Initialize: data or a service is missing

    bool CanEscape = true;                             // the back key cancels it
    std::unique_ptr<WindowAnimation> windowAnimation;  // never null; the template's choice
    bool IsActive() const { return isActive; }         // shown or being shown
    bool IsBusy() const { return isBusy; }             // moves: nothing on the screen takes a touch
    bool IsWorkedOut() const { return isWorkedOut; }   // not in use
    void Corrupt();                                    // by the dialog: this opening is over
    void MakeWorkedOut();

    COMPONENT(WindowBehaviour, BaseBehaviour)
    REFLECT(animation, animated)
protected:
    void OnAwake() override;  // overrides call the base
    void OnUpdate() override;
    void OnDestroy() override;  // overrides call the base

private:
    void SetBusy(bool busy);
    template <class Marker> void Wire(void (WindowBehaviour::*action)());

    Engine::Dependency<ButtonBackController> buttonBackController{this};
    Engine::Parent<DialogManager> stage{this};
    WindowMotion animation = WindowMotion::None;
    Engine::Link<Engine::SceneObject> animated{this};                // what moves; none: the whole window
    std::vector<std::pair<Engine::Ptr<Engine::Button>, int>> wired;  // and the handler's id
    bool isActive = false, isBusy = false, isWorkedOut = true;
};

}
