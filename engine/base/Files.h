#pragma once
#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

// The one way in which the program writes files that must survive a crash, a full disk or a pulled plug.
namespace Engine {

std::optional<std::string> ReadFile(const std::string& path);  // nothing when it can't be read
// Writes beside the file, syncs, renames: the old or the new content is there, never neither and never half.
// False, with the old file untouched, when any step fails; `error` then says which and why.
bool WriteFile(const std::string& path, std::string_view content, std::string* error = nullptr);
// Moves a file that can't be understood to "NAME.damaged" (an older one of that name goes); its new path.
std::string SetAside(const std::string& path);
bool MakeFolder(const std::string& path);  // with all above it
// A path that stays below the folder it is joined to: not empty, not absolute, no "..", no backslash, no NUL.
bool IsSafeRelativePath(std::string_view path);

// For tests: asked before each step of a write ("open", "write", "sync", "rename", "sync folder"); false makes it fail
// there as a full disk would; throwing stands for a crash.
extern thread_local std::function<bool(const char* step)> onFileStep;

}
