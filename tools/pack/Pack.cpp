#include "tools/pack/Pack.h"
#include "content/ABManifest.h"
#include "content/ContentBundle.h"
#include "engine/base/Files.h"
#include "engine/base/Json.h"
#include "engine/host/FolderLock.h"
#include <algorithm>

namespace fs = std::filesystem;

namespace Bramblewick::AssetBundles {

// bundle.json
struct BundleSettings {
    int sagaLevel = 1;  // the level from which the player needs it
    bool enabled = true;
    bool packedToBuild = true;       // false: only the content server has it
    std::optional<std::string> key;  // as lookups ask for it; unset: its path
    std::optional<std::string> userGroup;
    std::vector<std::string> bundleDependencies;
    REFLECT(sagaLevel, enabled, packedToBuild, key, userGroup, bundleDependencies)
};

static std::vector<fs::path> SourcesOf(const fs::path& folder) {
    std::vector<fs::path> files;
    for (auto at = fs::recursive_directory_iterator(folder); at != fs::recursive_directory_iterator(); ++at) {
        if (at->is_directory() && fs::exists(at->path() / "bundle.json"))
            at.disable_recursion_pending();  // another one
        else if (at->is_regular_file() && at->path().filename() != "bundle.json")
            files.push_back(at->path());
    }
    std::ranges::sort(files);
    return files;
}

static bool IsCurrent(const fs::path& output, const fs::path& folder, const std::vector<fs::path>& sources) {
    auto packed = ContentBundle::Open(output.string());
    if (!packed || packed->Files().size() != sources.size())
        return false;
    auto made = fs::last_write_time(output);
    for (std::size_t i = 0; i < sources.size(); ++i) {
        auto& file = packed->Files()[i];
        if (file.path != fs::relative(sources[i], folder).generic_string() ||
            file.size != std::int64_t(fs::file_size(sources[i])) || fs::last_write_time(sources[i]) > made)
            return false;
    }
    return true;
}

static void Write(const fs::path& path, const std::string& content) {
    std::string problem;
    Engine::MakeFolder(path.parent_path().string());
    if (!Engine::WriteFile(path.string(), content, &problem))
        throw std::runtime_error(problem);
}

static std::string Read(const fs::path& path) {
    auto content = Engine::ReadFile(path.string());
    if (!content)
        throw std::runtime_error(path.string() + " can't be read");
    return std::move(*content);
}

std::vector<std::string> PackBundles(const fs::path& bundles, const std::string& version, const fs::path& output) {
    Engine::MakeFolder(output.string());
    // Two builds at once, such as ./play and ./check, pack into the same folder.
    Engine::FolderLock lock(output.string(), Engine::FolderLock::Use::Alone, 60'000);
    if (!lock.IsFree())
        throw std::runtime_error(output.string() + ": another program has been packing there for a minute");
    std::vector<std::string> packed;
    std::vector<fs::path> folders;
    for (auto& entry : fs::recursive_directory_iterator(bundles))
        if (entry.path().filename() == "bundle.json")
            folders.push_back(entry.path().parent_path());
    std::ranges::sort(folders);

    ABManifest manifest;
    manifest.version = version;
    for (auto& folder : folders) {
        auto name = fs::relative(folder, bundles).generic_string();
        auto settings = Engine::FromJson<BundleSettings>(
            Read(folder / "bundle.json"), {.strict = true, .source = (folder / "bundle.json").native()});
        auto sources = SourcesOf(folder);
        if (!IsCurrent(output / name, folder, sources)) {
            std::vector<std::pair<std::string, std::string>> files;
            for (auto& source : sources)
                files.emplace_back(fs::relative(source, folder).generic_string(), Read(source));
            Write(output / name, ContentBundle::Pack(name, files));
            packed.push_back(name);
        }
        manifest.bundles.push_back({settings.key.value_or(name), settings.bundleDependencies, settings.sagaLevel,
            settings.enabled, settings.packedToBuild, Sha256::OfFile((output / name).string()), name,
            settings.userGroup, std::int64_t(fs::file_size(output / name))});
    }
    std::ranges::stable_sort(manifest.bundles, {}, &ABManifest::Bundle::sagaLevel);  // what is needed first comes first
    auto text = manifest.ToJson();
    if (Engine::ReadFile((output / "manifest.json").string()) != text)
        Write(output / "manifest.json", text);
    // What was packed once and is gone from the sources.
    std::vector<fs::path> old;
    for (auto& entry : fs::recursive_directory_iterator(output))
        if (auto name = fs::relative(entry.path(), output).generic_string();
            entry.is_regular_file() && name != "manifest.json" && name != "lock" && !manifest.Find(name))
            old.push_back(entry.path());
    for (auto& file : old)
        fs::remove(file);
    return packed;
}

}
