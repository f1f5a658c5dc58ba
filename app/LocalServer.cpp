#include "app/LocalServer.h"
#include <chrono>
#include <csignal>
#include <cstdio>
#include <cstring>
#include <fcntl.h>
#include <filesystem>
#include <poll.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>
#include <utility>
#include <vector>

extern char** environ;

namespace Bramblewick {
namespace fs = std::filesystem;

LocalServer::LocalServer(const std::string& assetFolder, const std::string& dataFolder) {
    std::error_code error;
    auto program = (fs::read_symlink("/proc/self/exe", error).parent_path() / "server").string();
    auto configuration = (fs::path(assetFolder).parent_path() / "server").string(), content = assetFolder + "/packed";
    std::vector<std::string> arguments{
        program, "--until-eof", "--data", dataFolder + "/server", "--configuration", configuration};
    if (fs::exists(content, error))
        arguments.insert(arguments.end(), {"--content", content});
    std::vector<char*> pointers;
    for (auto& argument : arguments)
        pointers.push_back(argument.data());
    pointers.push_back(nullptr);

    int toServer[2], fromServer[2];
    if (::pipe2(toServer, O_CLOEXEC) != 0)
        return;
    if (::pipe2(fromServer, O_CLOEXEC) != 0) {
        ::close(toServer[0]);
        ::close(toServer[1]);
        return;
    }
    posix_spawn_file_actions_t files;
    posix_spawn_file_actions_init(&files);
    posix_spawn_file_actions_adddup2(&files, toServer[0], 0);
    posix_spawn_file_actions_adddup2(&files, fromServer[1], 1);
    posix_spawnattr_t attributes;  // a group of its own: Ctrl-C is for the game, which then ends it
    posix_spawnattr_init(&attributes);
    posix_spawnattr_setflags(&attributes, POSIX_SPAWN_SETPGROUP);
    if (auto result = ::posix_spawn(&process, program.c_str(), &files, &attributes, pointers.data(), environ);
        result != 0) {
        std::fprintf(stderr, "The game starts offline: %s: %s\n", program.c_str(), std::strerror(result));
        process = 0;
    }
    posix_spawn_file_actions_destroy(&files);
    posix_spawnattr_destroy(&attributes);
    ::close(toServer[0]);
    ::close(fromServer[1]);
    input = toServer[1];
    output = fromServer[0];
}

std::string LocalServer::Url() {
    auto end = std::chrono::steady_clock::now() + std::chrono::seconds(15);  // an old disk takes its time
    while (process && output >= 0) {
        auto left =
            std::chrono::duration_cast<std::chrono::milliseconds>(end - std::chrono::steady_clock::now()).count();
        pollfd ready{output, POLLIN, 0};
        char text[200];
        auto size = left > 0 && ::poll(&ready, 1, int(left)) > 0 ? ::read(output, text, sizeof text) : 0;
        if (size > 0)
            url.append(text, std::size_t(size));
        if (size > 0 && !url.ends_with('\n'))
            continue;
        if (url.ends_with('\n'))
            url.pop_back();
        else {
            url.clear();
            std::fputs("The game starts offline: its server can't be reached\n", stderr);
        }
        ::close(std::exchange(output, -1));
    }
    return url;
}

LocalServer::~LocalServer() {
    if (input >= 0)
        ::close(input);  // its sign to end
    if (output >= 0)
        ::close(output);
    for (int waited = 0; process && ::waitpid(process, nullptr, WNOHANG) == 0; ++waited) {
        if (waited == 300)
            ::kill(process, SIGKILL);
        ::usleep(10'000);
    }
}

}
