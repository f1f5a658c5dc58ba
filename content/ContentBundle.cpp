/*
 * Unpacks and builds files that hold many others behind a JSON index, and computes SHA-256 sums.
 * Open checks the layout once and turns the index's sizes into absolute offsets, so that Read
 * needs just a lookup and a positioned read. Pack builds the same layout in memory. The sums work
 * apart from the bundles: data goes in through Add, and Hex ends the sum.
 */
#include "content/ContentBundle.h"
#include "engine/base/Files.h"
#include "engine/base/Hex.h"
#include "engine/base/Json.h"
#include <fcntl.h>
#include <openssl/evp.h>
#include <sys/stat.h>
#include <unistd.h>

namespace Bramblewick::AssetBundles {

static constexpr std::string_view magic = "BRAMBLE1";

namespace {
struct Entry {
    std::string path;
    std::int64_t size = 0;
    REFLECT(path, size)
};
struct Index {
    std::string name;
    std::vector<Entry> files;
    REFLECT(name, files)
};

// Names its offset in each call instead of moving the descriptor's own position, so readers on
// several threads don't disturb each other. A short read goes on where it stopped; the end of the
// file before size bytes counts as failure.
bool ReadAt(int file, std::int64_t offset, char* into, std::size_t size) {
    while (size > 0) {
        auto got = ::pread(file, into, size, offset);
        if (got < 0 && errno == EINTR)
            continue;
        if (got <= 0)
            return false;
        into += got;
        offset += got;
        size -= std::size_t(got);
    }
    return true;
}
}

std::shared_ptr<ContentBundle> ContentBundle::Open(const std::string& file, std::string* error) {
    auto fail = [&](std::string why) {
        if (error)
            *error = file + ": " + std::move(why);
        return nullptr;
    };
    // Owns the descriptor from here on: each early return below drops the bundle, whose destructor
    // closes it.
    auto bundle = std::make_shared<ContentBundle>();
    bundle->descriptor = ::open(file.c_str(), O_RDONLY | O_CLOEXEC);
    struct stat info;
    if (bundle->descriptor < 0 || ::fstat(bundle->descriptor, &info) != 0 || !S_ISREG(info.st_mode))
        return fail("can't be read");
    unsigned char head[12];
    if (info.st_size < 12 || !ReadAt(bundle->descriptor, 0, reinterpret_cast<char*>(head), 12) ||
        std::string_view(reinterpret_cast<char*>(head), 8) != magic)
        return fail("is no content bundle");
    // Bytes 2C 01 00 00 give 44 + 256 = 300, so the first file begins at 312. The top byte is
    // widened before its shift, otherwise 0x80 and above would reach the sign of an int.
    std::int64_t length = head[8] | head[9] << 8 | head[10] << 16 | std::int64_t(head[11]) << 24, offset = 12 + length;
    // Comes before the allocation, so a wild length can't ask for more memory than the file has
    // bytes.
    if (offset > info.st_size)
        return fail("is cut off");
    std::string text(std::size_t(length), '\0');
    if (!ReadAt(bundle->descriptor, 12, text.data(), text.size()))
        return fail("can't be read");
    Index index;
    try {
        index = Engine::FromJson<Index>(text, {.source = file});
    } catch (const std::exception& e) {
        return fail(e.what());
    }
    bundle->name = index.name;
    for (auto& entry : index.files) {
        // Compares with what is left instead of adding first, so a huge size can't overflow. With
        // 1000 bytes and offset 312, the first entry may have 688 at most.
        if (!Engine::IsSafeRelativePath(entry.path) || entry.size < 0 || entry.size > info.st_size - offset)
            return fail("has a broken index or is cut off");
        // Must precede the push_back: the size is the new entry's position, and the path is moved
        // away there. Of duplicate paths, the first is the one found.
        bundle->places.try_emplace(entry.path, bundle->files.size());
        bundle->files.push_back({std::move(entry.path), entry.size, offset});
        offset += entry.size;
    }
    if (offset != info.st_size)
        return fail("has more than its index says");
    return bundle;
}

ContentBundle::~ContentBundle() {
    if (descriptor >= 0)
        ::close(descriptor);
}

std::optional<std::string> ContentBundle::Read(std::string_view path, std::size_t most) const {
    auto place = places.find(path);
    if (place == places.end())
        return {};
    auto& file = files[place->second];
    // An empty file gives an empty string, whereas an unknown path or a failed read gives no
    // value.
    std::string content(std::min(std::size_t(file.size), most), '\0');
    if (!ReadAt(descriptor, file.offset, content.data(), content.size()))
        return {};
    return content;
}

std::string ContentBundle::Pack(
    const std::string& name, const std::vector<std::pair<std::string, std::string>>& files) {
    Index index{name, {}};
    for (auto& [path, content] : files)
        index.files.push_back({path, std::int64_t(content.size())});
    auto text = Engine::ToJson(index);
    std::string bytes(magic);
    for (int i = 0; i < 4; ++i)
        bytes += char(text.size() >> (8 * i));
    bytes += text;
    // Same order as in the index, since Open derives the offsets from it.
    for (auto& [path, content] : files)
        bytes += content;
    return bytes;
}

// ---- SHA-256 ----
Sha256::Sha256() : context(EVP_MD_CTX_new()) {
    EVP_DigestInit_ex(static_cast<EVP_MD_CTX*>(context), EVP_sha256(), nullptr);
}
Sha256::~Sha256() { EVP_MD_CTX_free(static_cast<EVP_MD_CTX*>(context)); }
void Sha256::Add(std::string_view piece) {
    EVP_DigestUpdate(static_cast<EVP_MD_CTX*>(context), piece.data(), piece.size());
}

std::string Sha256::Hex() {
    unsigned char digest[32];
    EVP_DigestFinal_ex(static_cast<EVP_MD_CTX*>(context), digest, nullptr);
    return Engine::Hex(digest);
}

std::string Sha256::Of(std::string_view data) {
    Sha256 sum;
    sum.Add(data);
    return sum.Hex();
}

std::string Sha256::OfFile(const std::string& path) {
    int file = ::open(path.c_str(), O_RDONLY | O_CLOEXEC);
    if (file < 0)
        return {};
    Sha256 sum;
    std::vector<char> piece(1 << 18);
    ssize_t got;
    // An interrupted read is repeated. The loop leaves got at 0 at the end of the file and below 0
    // on an error, which decides the result below.
    while ((got = ::read(file, piece.data(), piece.size())) > 0 || (got < 0 && errno == EINTR))
        if (got > 0)
            sum.Add({piece.data(), std::size_t(got)});
    ::close(file);
    return got < 0 ? std::string() : sum.Hex();
}

// Capital digits are refused.
bool Sha256::IsOne(std::string_view text) {
    return text.size() == 64 && text.find_first_not_of("0123456789abcdef") == text.npos;
}

}
