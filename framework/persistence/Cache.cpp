#include "framework/persistence/Cache.h"
#include "engine/base/Files.h"
#include "engine/base/Hex.h"
#include <openssl/evp.h>
#include <stdexcept>

namespace Lodestar {

std::string Cache::GetFileName(const std::string& key) {
    unsigned char digest[EVP_MAX_MD_SIZE];
    unsigned size = 0;
    if (!EVP_Digest(key.data(), key.size(), digest, &size, EVP_md5(), nullptr))
        throw std::runtime_error("there is no MD5");
    return Hex({digest, size});
}

// The files lie beside the folder "cache" and begin with its name.
static std::string PathOf(const World& world, const std::string& key) {
    return world.dataFolder + "/cache" + Cache::GetFileName(key);
}

void Cache::Write(const std::string& key, const std::string& text) const {
    std::string error;
    if (!WriteFile(PathOf(world(), key), text + "\n", &error))
        throw std::runtime_error(error);
}
std::optional<std::string> Cache::Read(const std::string& key) const { return ReadFile(PathOf(world(), key)); }

}
