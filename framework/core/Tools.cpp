#include "framework/core/Tools.h"
#include "engine/scene/SceneObject.h"
#include "framework/core/Extensions.h"
#include <bit>
#include <charconv>
#include <cmath>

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

std::string Tools::GetClock(TimeSpan span) {
    auto seconds = std::max<std::int64_t>(0, std::chrono::duration_cast<std::chrono::seconds>(span).count());
    int hours = int(seconds / 3600), minutes = int(seconds / 60 % 60);
    char text[32];
    if (hours)
        std::snprintf(text, sizeof text, "%d:%02d:%02d", hours, minutes, int(seconds % 60));
    else
        std::snprintf(text, sizeof text, "%d:%02d", minutes, int(seconds % 60));
    return text;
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

SceneObject* Tools::FindChildRecursively(const SceneObject& object, std::string_view name) {
    for (auto& child : object.children())
        if (child->name == name)
            return child.get();
    for (auto& child : object.children())
        if (auto found = FindChildRecursively(*child, name))
            return found;
    return nullptr;
}

int Tools::GetLastMeaningDigit(int value) { return value ? int(std::bit_width(unsigned(value))) - 1 : 0; }

static std::vector<int> Parts(std::string_view version) {
    std::vector<int> parts;
    while (true) {
        auto end = std::min(version.find('.'), version.size());
        int part = -1;
        auto result = std::from_chars(version.data(), version.data() + end, part);
        parts.push_back(result.ec == std::errc() && result.ptr == version.data() + end ? part : -1);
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

}
