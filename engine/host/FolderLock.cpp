#include "engine/host/FolderLock.h"
#include <cerrno>
#include <chrono>
#include <fcntl.h>
#include <sys/file.h>
#include <thread>
#include <unistd.h>

namespace Engine {

FolderLock::FolderLock(const std::string& folder, Use use, int patience)
    : file(::open((folder + "/lock").c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0644)) {
    if (file < 0)  // another user's
        file = ::open((folder + "/lock").c_str(), O_RDONLY | O_CLOEXEC);
    // A folder that knows no locks keeps nobody from playing.
    auto isTaken = [&] {
        return ::flock(file, (use == Use::Alone ? LOCK_EX : LOCK_SH) | LOCK_NB) != 0 && errno == EWOULDBLOCK;
    };
    isFree = file < 0 || !isTaken();
    for (int waited = 0; !isFree && waited < patience; waited += 50) {
        std::this_thread::sleep_for(std::chrono::milliseconds(50));
        isFree = !isTaken();
    }
}

FolderLock::~FolderLock() {
    if (file >= 0)
        ::close(file);
}

}
