#include "engine/host/FolderLock.h"
#include <cerrno>
#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

namespace Engine {

FolderLock::FolderLock(const std::string& folder, Use use)
    : file(::open((folder + "/lock").c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0644)) {
    // A folder that knows no locks keeps nobody from playing.
    if (file >= 0 && ::flock(file, (use == Use::Alone ? LOCK_EX : LOCK_SH) | LOCK_NB) != 0)
        isFree = errno != EWOULDBLOCK;
}

FolderLock::~FolderLock() {
    if (file >= 0)
        ::close(file);
}

}
