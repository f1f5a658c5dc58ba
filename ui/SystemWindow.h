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
    REFLECT(systemText, buttonOK, buttonExit)
protected:
    void OnAwake() override;

private:
    Engine::Link<TextInitializer> systemText{this};
    Engine::Link<Engine::Button> buttonOK{this}, buttonExit{this};
};

}
