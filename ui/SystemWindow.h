#pragma once
#include "text/Strings.h"
#include "ui/WindowBehaviour.h"
#include "ui/WindowOptions.h"

namespace Bramblewick {

class TextInitializer;

// A message with one or two buttons:
//     uiManager->ShowSystemWindow({.Data = SystemWindow::Data{.type = "purchase_failed"}}, TargetDialog::NEW);
class SystemWindow : public WindowBehaviour {
public:
    enum class ButtonType { OK, OKAndCancel };
    struct Data {
        std::string type;               // its text has the key "system_" + type
        TextArguments parameters = {};  // for {0}, {1} ...
        ButtonType buttonType = ButtonType::OK;
    };
    void Initialize(const std::any& data) override;
    std::any ExampleData() const override;
    COMPONENT(SystemWindow, WindowBehaviour)
    REFLECT(kinds, picture, mark, title, systemText, submitText, cancelText, buttonExit)
protected:
    void OnAwake() override;

private:
    // Messages that look alike. Each type belongs to one.
    struct Kind {
        std::vector<std::string> types;
        Engine::SpriteRef picture, mark;                      // the mark, if any, on its corner
        std::string title, submit, cancel = "button_cancel";  // keys; the buttons say what they do
        std::string alone;                                    // the only button, where it does something else
        REFLECT(types, picture, mark, title, submit, cancel, alone)
    };
    void ShowKind(const Data& data);

    std::vector<Kind> kinds;
    Engine::Link<Engine::Image> picture{this}, mark{this};
    Engine::Link<TextInitializer> title{this}, systemText{this}, submitText{this}, cancelText{this};
    Engine::Link<Engine::Button> buttonExit{this};
};

}
