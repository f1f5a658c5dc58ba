#pragma once
#include "engine/ui/Widgets.h"
#include "ui/WindowBehaviour.h"
#include "ui/WindowData.h"

namespace Bramblewick {

// The next levels aren't on the device yet: OK fetches them, cancel stops that.
class ContentLoadingWindow : public WindowBehaviour {
public:
    using Data = ContentLoadingWindowData;
    void Initialize(const std::any& data) override;
    std::any ExampleData() const override;
    void Show() override;
    void Close(const Callback<>& onClose = {}) override;
    COMPONENT(ContentLoadingWindow, WindowBehaviour)
    REFLECT(progressImage, progressText, okButton)
private:
    void Load();
    void SetProgress(float progress);
    void Ready(bool success);

    Engine::Link<Engine::Image> progressImage{this};
    Engine::Link<Engine::Text> progressText{this};
    Engine::Link<Engine::Button> okButton{this};
    Data info;
    int attempt = 0;  // an answer that comes after a cancel belongs to an older one
    bool isLoading = false;
};

}
