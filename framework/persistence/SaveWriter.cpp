#include "framework/persistence/SaveWriter.h"
#include "engine/base/Files.h"

namespace Lodestar {

SaveWriter& SaveWriter::Of(Engine::World& world) {
    auto found = world.FindService<SaveWriter>();
    return found ? *found : world.AddService(std::make_unique<SaveWriter>());
}

void SaveWriter::Start(
    const std::string& path, std::shared_ptr<std::string> text, std::function<void(std::string&)> prepare) {
    Wait();
    write = std::async(std::launch::async,
        [path, text = std::move(text), prepare = std::move(prepare), step = Engine::onFileStep]() -> std::string {
            Engine::onFileStep = step;  // a test's fault holds here too
            try {
                std::string error;
                if (prepare)
                    prepare(*text);
                Engine::WriteFile(path, *text, &error);
                return error;
            } catch (const std::exception& e) {
                return e.what();
            }
        });
}

std::string SaveWriter::TakeError() { return write.valid() ? write.get() : std::string(); }

}
