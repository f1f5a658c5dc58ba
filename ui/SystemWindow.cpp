/*
 * Fills a message window from its Data: the type picks the Kind that gives pictures, title and
 * button texts, and also the key of the message itself. The button type decides whether the exit
 * button is there.
 */
#include "ui/SystemWindow.h"
#include "framework/core/Log.h"
#include "text/TextInitializer.h"

namespace Bramblewick {

void SystemWindow::OnAwake() {
    WindowBehaviour::OnAwake();
    CanEscape = false;  // its question wants an answer
}

std::any SystemWindow::ExampleData() const {
    return Data{.type = "oldclientversion", .parameters = {}, .buttonType = ButtonType::OKAndCancel};
}

void SystemWindow::ShowKind(const Data& data) {
    auto kind = std::ranges::find_if(kinds, [&](auto& one) { return std::ranges::count(one.types, data.type); });
    if (kind == kinds.end()) {
        Log::Error("SystemWindow: no kind has the message \"{0}\"", data.type);
        // An unknown type borrows the look of the first kind, so kinds needs at least one entry.
        kind = kinds.begin();
    }
    picture->sprite = kind->picture;
    mark->sprite = kind->mark;
    mark->object().SetActive(bool(kind->mark));
    title->Show(kind->title);
    // With ButtonType::OK the submit button shows alone if the kind has that key, else submit;
    // with OKAndCancel it is submit in either case.
    bool isAlone = data.buttonType == ButtonType::OK && !kind->alone.empty();
    submitText->Show(isAlone ? kind->alone : kind->submit);
    cancelText->Show(kind->cancel);
}

void SystemWindow::Initialize(const std::any& input) {
    WindowBehaviour::Initialize(input);
    // The pointer form of any_cast gives nullptr for empty data or another type instead of
    // throwing.
    auto* data = std::any_cast<Data>(&input);
    if (!data)
        return Corrupted();
    ShowKind(*data);
    systemText->SetKey("system_" + data->type);
    systemText->SetParameters(data->parameters);
    systemText->Fill();
    buttonExit->object().SetActive(data->buttonType == ButtonType::OKAndCancel);
}

}
