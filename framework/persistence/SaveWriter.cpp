#include "framework/persistence/SaveWriter.h"
#include "engine/base/Files.h"

namespace Lodestar {

SaveWriter& SaveWriter::Of(Engine::World& world) {
    auto found = world.FindService<SaveWriter>();
    return found ? *found : world.AddService(std::make_unique<SaveWriter>());
}

void SaveWriter::Start(const std::string& path, std::function<std::string()> make) {
    Wait();
    write = std::async(std::launch::async, [path, make = std::move(make), step = Engine::onFileStep]() -> std::string {
        Engine::onFileStep = step;              // a test's fault holds here too
        try {
            std::string error;
            Engine::WriteFile(path, make(), &error);
            return error;
        } catch (const std::exception& e) {
            return e.what();
        }
    });
}

std::string SaveWriter::TakeError() {
    return write.valid() ? write.get() : std::string();
}

}
