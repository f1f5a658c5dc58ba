#pragma once
#include "engine/assets/Font.h"
#include "engine/render/Pages.h"

namespace Engine {

// Letters drawn by fonts at the size in which they are seen, kept on the shared pages.
class Letters {
public:
    explicit Letters(Pages& p) : pages(p) {}
    struct Sheet {
        std::shared_ptr<TexturePlace> place;
        int seen;  // the latest frame that showed a letter of it
    };
    struct Letter {
        Sheet* sheet;               // null: nothing to see, such as a space
        float x, y, width, height;  // on the sheet, in pixels
        float left, top;            // from the origin on the base line to the top left corner
    };
    // Sizes and strokes count in quarters of a pixel.
    const Letter& Get(const Font& font, std::uint32_t glyph, int size, int stroke);
    void BeginFrame() { ++frame; }

private:
    static constexpr int sheetSide = 512, gap = 4, usualSheets = 5;
    Sheet* AddSheet(int width, int height);  // in place of those that weren't seen for longest
    Pages& pages;
    std::unordered_map<std::uint64_t, Letter> known;
    std::vector<std::unique_ptr<Sheet>> sheets;
    int frame = 0;
    Sheet* open = nullptr;  // where the next letter goes, and its place there
    int x = 0, y = 0, row = 0;
};

}
