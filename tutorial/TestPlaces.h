#pragma once
#include "engine/render/Screen.h"
#include "tutorial/FarmTutorialPanel.h"
#include "ui/elements/FreePlace.h"

namespace Bramblewick::Tutorial {

// For tests: what is wrong with the places of a lesson's words, arrow and hand, now that they rest; empty: nothing.
// Words, arrow and hand hide neither each other nor what is lit, and lie on the screen.
//     EXPECT_EQ(LessonPlaces(panel).Faults(), "");
struct LessonPlaces {
    // Besides the usual one: a small phone, a tall one, and a window.
    static constexpr Engine::Vec2 sizes[] = {{720, 1280}, {1080, 2340}, {900, 750}};

    explicit LessonPlaces(FarmTutorialPanel& lessons) : panel(lessons) {}
    std::string Faults() {
        auto* shown = panel.Shown();
        if (!shown)
            return "";
        const float unit = Engine::Canvas::Of(panel.object())->ScaleFactor();
        auto around = [&](Engine::Vec2 middle, Engine::Vec2 size) {
            return Engine::Rect{
                middle.x - size.x / 2 * unit, middle.y - size.y / 2 * unit, size.x * unit, size.y * unit};
        };
        auto words = Of("Balloon"), arrow = Of("Arrows"), hand = Of("Touch/Hand/Picture");
        Engine::Rect light, zone;
        if (shown->FlashLightEnabled)
            light = around(shown->FlashLightPosition, shown->FlashLightSize);
        if (shown->InteractionMode != ZoneMode::None)
            zone = around(shown->InteractionZonePosition, shown->InteractionZoneSize);
        Apart("words", words, "light", light);
        Apart("words", words, "open place", zone);
        Apart("words", words, "arrow", arrow);
        Apart("words", words, "hand", hand);
        Apart("arrow", arrow, "light", light);
        OnScreen("words", words);
        OnScreen("arrow", arrow);
        OnScreen("hand", hand);
        return faults;
    }

private:
    Engine::Rect Of(const char* name) const {  // on the screen; without width: it isn't shown
        auto* object = panel.object().FindChild(name);
        if (!object || !object->ActiveInHierarchy())
            return {};
        auto drawn = FreePlace::Drawn(*object);
        if (drawn.width <= 0)
            return {};
        Engine::Vec2 low(1e9f), high(-1e9f);
        for (float x : {drawn.x, drawn.x + drawn.width})
            for (float y : {drawn.y, drawn.y + drawn.height}) {
                Engine::Vec2 corner(object->ToWorld({x, y, 0}));
                low = glm::min(low, corner);
                high = glm::max(high, corner);
            }
        return {low.x, low.y, high.x - low.x, high.y - low.y};
    }
    void Apart(const char* one, const Engine::Rect& a, const char* other, const Engine::Rect& b) {
        if (Overlap(a, b) > 0.01f * std::min(a.width * a.height, b.width * b.height))
            faults += std::string(one) + " over " + other + "; ";
    }
    void OnScreen(const char* one, const Engine::Rect& a) {
        auto size = Engine::Screen::Of(panel.world()).Size();
        if (Overlap(a, {0, 0, size.x, size.y}) < 0.97f * a.width * a.height)
            faults += std::string(one) + " beside the screen; ";
    }
    FarmTutorialPanel& panel;
    std::string faults;
};

}
