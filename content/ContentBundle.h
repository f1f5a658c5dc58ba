#pragma once
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace Bramblewick::AssetBundles {

// One file that holds many: "BRAMBLE1", the length of the index (32 bits, lowest byte first), the index as JSON with
// the bundle's name and each file's path and size, then the files in that order. Nothing is read before it is asked
// for.
class ContentBundle {
public:
    struct File {
        std::string path;
        std::int64_t size = 0;
        std::int64_t offset = 0;
    };
    // Null, with the reason, when it is none, is cut off or has anything behind its end. May run on any thread.
    static std::shared_ptr<ContentBundle> Open(const std::string& file, std::string* error = nullptr);
    ~ContentBundle();

    const std::string& Name() const { return name; }
    const std::vector<File>& Files() const { return files; }
    bool Has(std::string_view path) const { return places.contains(path); }
    // Any thread may read. most: this many bytes are enough.
    std::optional<std::string> Read(std::string_view path, std::size_t most = std::string::npos) const;

    // The bytes of a bundle of these files: path and content.
    static std::string Pack(const std::string& name, const std::vector<std::pair<std::string, std::string>>& files);

private:
    int descriptor = -1;
    std::string name;
    std::vector<File> files;
    std::map<std::string, std::size_t, std::less<>> places;
};

// SHA-256 as 64 hexadecimal digits, of data that comes piece by piece.
class Sha256 {
public:
    Sha256();
    ~Sha256();
    void Add(std::string_view piece);
    std::string Hex();  // once, at the end
    static std::string Of(std::string_view data);
    static std::string OfFile(const std::string& path);  // empty when it can't be read
    static bool IsOne(std::string_view text);

private:
    void* context;
};

}
