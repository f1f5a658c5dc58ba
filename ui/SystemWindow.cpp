#include "ui/SystemWindow.h"
#include "text/TextInitializer.h"

namespace Bramblewick {

void SystemWindow::OnAwake() {
    WindowBehaviour::OnAwake();
    CanEscape = false;  // its question wants an answer
}

std::any SystemWindow::ExampleData() const {
    return Data{.type = "session_conflict", .parameters = {}, .buttonType = ButtonType::OKAndCancel};
}

void SystemWindow::Initialize(const std::any& input) {
    WindowBehaviour::Initialize(input);
    auto* data = std::any_cast<Data>(&input);
    if (!data)
        return Corrupted();
    systemText->SetKey("system_" + data->type);
    systemText->SetParameters(data->parameters);
    systemText->Fill();
    buttonExit->object().SetActive(data->buttonType == ButtonType::OKAndCancel);
}

}
