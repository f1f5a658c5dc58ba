#pragma once
#include "engine/base/Math.h"
#include "framework/core/DateTime.h"
#include <memory>
#include <span>

namespace Engine {
class SceneObject;
struct Sprite;
}

namespace Bramblewick {

struct Tools {
    static bool IsMatchScene(std::string_view sceneName) { return sceneName.find("Match") != sceneName.npos; }
    static bool IsFarmScene(std::string_view sceneName) {  // the tropical one too
        return sceneName.find("Farm") != sceneName.npos;
    }

    // A duration in its two largest units: "1 d 3 h". onlyOneUnit drops the second where it is zero.
    template <class Strings>
    static std::string GetTimeString(const Strings& strings, TimeSpan span, bool onlyOneUnit = false) {
        auto text = GetTimeText(span, onlyOneUnit);
        return strings.Get(text.key, text.first, text.second);
    }
    // Of a reward with Type and Count: "250" of the currency, "1h" of endless lives, "x3" of anything else.
    template <class Strings, class RewardItem>
    static std::string GetRewardString(const Strings& strings, const RewardItem& item) {
        if (int(item.Type) == 1)
            return std::to_string(item.Count);
        return int(item.Type) == 11 ? GetTimeString(strings, std::chrono::seconds(item.Count), true)
                                    : "x" + std::to_string(item.Count);
    }
    struct TimeText {
        std::string key;
        int first, second;
    };
    static TimeText GetTimeText(TimeSpan span, bool onlyOneUnit);

    // ---- degrees ----
    static float ClampAngle(float angle);         // into -180..180
    static float AngleDiffRaw(float a, float b);  // the turn from b to a, with its sign
    static float AngleDiff(float a, float b);     // 0..180
    static float Angle(const Vec3& direction);    // its heading on the ground: 0 along z, 90 along x

    // ---- scene ----
    static void SetLayerRecursively(SceneObject& object, int layer);
    static void SetLayerRecursively(int layer, std::span<SceneObject* const> objects);
    static SceneObject* FindChildRecursively(
        const SceneObject& object, std::string_view name);  // nearer levels first; never the object itself

    static std::shared_ptr<const Engine::Sprite> GenerateTexture(Color color, int width, int height);  // of one colour

    static int GetLastMeaningDigit(int value);  // the place of the highest set bit; 0 when there is none

    // -1, 0 or 1 as the first dotted version is lower, equal or higher in its first maxLength parts. A missing part
    // counts as 0, one that is no number as lower than any.
    static int CompareVersions(std::string_view version1, std::string_view version2, int maxLength);
    // Of different length they compare as equal, with the flag set.
    static int CompareVersions(
        std::string_view version1, std::string_view version2, bool& isDifferentLength, int maxLength);

    // ---- for content builds; each throws std::runtime_error with the path when the folder isn't there ----
    static void CopyDirectory(const std::string& from, const std::string& to);  // a file that is there already: throws
    static void DeleteDirectoryContents(const std::string& path);
    static void DeleteDirectory(const std::string& path);
    // The bundle of an asset: the first two folders below the content. "Assets/Content/Farm/Animals/Sheep/x" lies in
    // "farm/animals".
    static std::string GetBundlePath(std::string_view assetPath);
};

}
