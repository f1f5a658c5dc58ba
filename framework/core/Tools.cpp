#include "framework/core/Tools.h"
#include "engine/assets/Decoding.h"
#include "engine/assets/Sprite.h"
#include "engine/base/Number.h"
#include "engine/scene/SceneObject.h"
#include "framework/core/Extensions.h"
#include <bit>
#include <cmath>
#include <filesystem>

namespace Bramblewick {

Tools::TimeText Tools::GetTimeText(TimeSpan span, bool onlyOneUnit) {
    auto all = std::chrono::duration_cast<std::chrono::seconds>(span).count();
    int days = int(all / 86400), hours = int(all / 3600 % 24), minutes = int(all / 60 % 60), seconds = int(all % 60);
    auto pick = [&](const char* one, const char* both, int first, int second) {
        return TimeText{onlyOneUnit && !second ? one : both, first, second};
    };
    if (days >= 1)
        return pick("time_format_only_days", "time_format_days", days, hours);
    if (hours >= 1)
        return pick("time_format_only_hours", "time_format_hours", hours, minutes);
    if (minutes >= 1)
        return pick("time_format_only_minutes", "time_format_minutes", minutes, seconds);
    return {"time_format_seconds", seconds, 0};
}

static float Wrap(float angle) { return angle > 180 ? angle - 360 : angle < -180 ? angle + 360 : angle; }
float Tools::ClampAngle(float angle) { return Wrap(std::fmod(angle, 360.0f)); }
float Tools::AngleDiffRaw(float a, float b) { return Wrap(ClampAngle(a) - ClampAngle(b)); }
float Tools::AngleDiff(float a, float b) { return std::abs(AngleDiffRaw(a, b)); }
float Tools::Angle(const Vec3& direction) { return glm::degrees(std::atan2(direction.x, direction.z)); }

void Tools::SetLayerRecursively(SceneObject& object, int layer) {
    object.layer = layer;
    for (auto& child : object.children())
        SetLayerRecursively(*child, layer);
}

void Tools::SetLayerRecursively(int layer, std::span<SceneObject* const> objects) {
    for (auto* object : objects)
        SetLayerRecursively(*object, layer);
}

SceneObject* Tools::FindChildRecursively(const SceneObject& object, std::string_view name) {
    for (auto& child : object.children())
        if (child->name == name)
            return child.get();
    for (auto& child : object.children())
        if (auto found = FindChildRecursively(*child, name))
            return found;
    return nullptr;
}

SpritePtr Tools::GenerateTexture(Color color, int width, int height) {
    Picture picture{width, height, false, std::vector<std::uint8_t>(std::size_t(width) * std::size_t(height) * 4)};
    const float channels[] = {color.r, color.g, color.b, color.a};
    for (std::size_t i = 0; i < picture.pixels.size(); ++i)
        picture.pixels[i] = std::uint8_t(std::lround(std::clamp(channels[i % 4], 0.0f, 1.0f) * 255));
    return SpriteOf(std::move(picture), color.ToText());
}

int Tools::GetLastMeaningDigit(int value) { return value ? int(std::bit_width(unsigned(value))) - 1 : 0; }

static std::vector<int> Parts(std::string_view version) {
    std::vector<int> parts;
    while (true) {
        auto end = std::min(version.find('.'), version.size());
        parts.push_back(Engine::ToNumber<int>(version.substr(0, end)).value_or(-1));
        if (end == version.size())
            return parts;
        version.remove_prefix(end + 1);
    }
}

static int Compare(const std::vector<int>& first, const std::vector<int>& second, int maxLength) {
    int count = std::min(maxLength, int(std::max(first.size(), second.size())));
    for (int i = 0; i < count; ++i) {
        int a = ListExtension::GetElement(first, i), b = ListExtension::GetElement(second, i);
        if (a != b)
            return a < b ? -1 : 1;
    }
    return 0;
}

int Tools::CompareVersions(std::string_view version1, std::string_view version2, int maxLength) {
    return Compare(Parts(version1), Parts(version2), maxLength);
}

int Tools::CompareVersions(
    std::string_view version1, std::string_view version2, bool& isDifferentLength, int maxLength) {
    auto first = Parts(version1), second = Parts(version2);
    isDifferentLength = first.size() != second.size();
    return isDifferentLength ? 0 : Compare(first, second, maxLength);
}

// ---- content builds ----
static void DemandFolder(const std::string& path) {
    if (!std::filesystem::is_directory(path))
        throw std::runtime_error("Source directory does not exist or could not be found: " + path);
}

void Tools::CopyDirectory(const std::string& from, const std::string& to) {
    DemandFolder(from);
    std::filesystem::copy(from, to, std::filesystem::copy_options::recursive);
}

void Tools::DeleteDirectoryContents(const std::string& path) {
    DemandFolder(path);
    for (auto& entry : std::filesystem::directory_iterator(path))
        std::filesystem::remove_all(entry);
}

void Tools::DeleteDirectory(const std::string& path) {
    DeleteDirectoryContents(path);
    std::filesystem::remove(path);
}

std::string Tools::GetBundlePath(std::string_view assetPath) {
    std::string path(assetPath.substr(0, std::min(assetPath.rfind('/'), assetPath.size())));
    std::ranges::transform(path, path.begin(), [](unsigned char letter) { return char(std::tolower(letter)); });
    for (std::string_view folder : {"assets/", "content/"})
        for (auto at = path.find(folder); at != path.npos; at = path.find(folder))
            path.erase(at, folder.size());
    while (std::ranges::count(path, '/') > 1)
        path.erase(path.rfind('/'));
    return path;
}

}
