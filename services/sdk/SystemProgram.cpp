#include "services/sdk/SystemProgram.h"
#include <spawn.h>
#include <sys/wait.h>
#include <thread>

extern char** environ;

namespace Bramblewick {

bool StartProgram(std::vector<std::string> nameAndArguments, std::shared_ptr<std::atomic<bool>> failed) {
    std::vector<char*> arguments;
    for (auto& argument : nameAndArguments)
        arguments.push_back(argument.data());
    arguments.push_back(nullptr);
    pid_t process;
    if (::posix_spawnp(&process, arguments[0], nullptr, nullptr, arguments.data(), environ))
        return false;
    std::thread([process, failed] {  // else it would stay as a dead one
        int status = 0;
        if (::waitpid(process, &status, 0) == process && status && failed)
            *failed = true;
    })
        .detach();
    return true;
}

}
