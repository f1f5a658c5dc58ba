#include "engine/base/Files.h"
#include <cerrno>
#include <cstring>
#include <fcntl.h>
#include <filesystem>
#include <sys/stat.h>
#include <unistd.h>

namespace Engine {

thread_local std::function<bool(const char* step)> onFileStep;

namespace {
struct Descriptor {
    int number;
    ~Descriptor() {
        if (number >= 0)
            ::close(number);
    }
    bool Close() {
        int n = std::exchange(number, -1);
        return ::close(n) == 0;
    }
};
bool Step(const char* name) {
    if (!onFileStep || onFileStep(name))
        return true;
    errno = ENOSPC;
    return false;
}
bool WriteAll(int file, std::string_view content) {
    // In two halves when a test asks, so that it can stop a write in its middle.
    for (std::size_t done = 0; done < content.size();) {
        auto size = content.size() - done;
        if (onFileStep && done == 0 && size > 1)
            size /= 2;
        if (!Step("write"))
            return false;
        auto wrote = ::write(file, content.data() + done, size);
        if (wrote < 0 && errno == EINTR)
            continue;
        if (wrote < 0)
            return false;
        done += std::size_t(wrote);
    }
    return true;
}
}

std::optional<std::string> ReadFile(const std::string& path) {
    Descriptor file{::open(path.c_str(), O_RDONLY | O_CLOEXEC)};
    struct stat info;
    if (file.number < 0 || ::fstat(file.number, &info) != 0 || !S_ISREG(info.st_mode))
        return std::nullopt;
    std::string content(std::size_t(info.st_size), '\0');
    std::size_t done = 0;
    while (done < content.size()) {
        auto got = ::read(file.number, content.data() + done, content.size() - done);
        if (got < 0 && errno == EINTR)
            continue;
        if (got < 0)
            return std::nullopt;
        if (got == 0)
            break;
        done += std::size_t(got);
    }
    content.resize(done);
    return content;
}

bool WriteFile(const std::string& path, std::string_view content, std::string* error) {
    auto aside = path + ".new";
    const char* step = "open";
    auto write = [&] {
        if (!Step(step))
            return false;
        Descriptor file{::open(aside.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0644)};
        if (file.number < 0)
            return false;
        step = "write";
        if (!WriteAll(file.number, content))
            return false;
        step = "sync";
        if (!Step(step) || ::fsync(file.number) != 0 || !file.Close())
            return false;
        step = "rename";
        if (!Step(step) || ::rename(aside.c_str(), path.c_str()) != 0)
            return false;
        return true;
    };
    if (!write()) {
        if (error)
            *error = path + ": " + step + ": " + std::strerror(errno);
        ::unlink(aside.c_str());
        return false;
    }
    // The new content is in place; syncing the folder makes the rename itself survive a power cut.
    auto slash = path.rfind('/');
    if (Step("sync folder")) {
        Descriptor folder{
            ::open(slash == path.npos ? "." : path.substr(0, slash + 1).c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC)};
        if (folder.number >= 0)
            ::fsync(folder.number);
    }
    return true;
}

std::string SetAside(const std::string& path) {
    auto aside = path + ".damaged";
    ::rename(path.c_str(), aside.c_str());
    return aside;
}

bool MakeFolder(const std::string& path) {
    std::error_code error;
    std::filesystem::create_directories(path, error);
    return std::filesystem::is_directory(path, error);
}

bool IsSafeRelativePath(std::string_view path) {
    if (path.empty() || path[0] == '/' || path.find('\\') != path.npos || path.find('\0') != path.npos)
        return false;
    for (std::size_t from = 0; from <= path.size();) {
        auto to = std::min(path.find('/', from), path.size());
        auto part = path.substr(from, to - from);
        if (part.empty() || part == "." || part == "..")
            return false;
        from = to + 1;
    }
    return true;
}

}
