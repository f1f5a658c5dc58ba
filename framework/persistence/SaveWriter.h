#pragma once
#include "engine/scene/World.h"
#include <future>

namespace Lodestar {

// Writes the save beside the running game, one write at a time, whatever core asks: a write that an ended core has
// begun is over before the next one reads.
class SaveWriter : public Engine::Service {
public:
    static SaveWriter& Of(Engine::World& world);
    // `prepare` may change the text before, on the worker's thread; it must hold all that it needs.
    void Start(const std::string& path, std::shared_ptr<std::string> text, std::function<void(std::string&)> prepare);
    bool Busy() const { return write.valid() && write.wait_for(std::chrono::seconds(0)) != std::future_status::ready; }
    bool HasResult() const { return write.valid(); }  // that nobody has taken yet
    void Wait() const {
        if (write.valid())
            write.wait();
    }
    std::string TakeError();  // waits; empty when all went well
private:
    std::future<std::string> write;  // its destructor waits
};

}
