#pragma once
#include "engine/assets/Font.h"
#include "engine/render/Pages.h"

namespace Engine {

// Letters drawn by fonts at the size in which they are seen, kept on the shared pages.
class Letters {
public:
    explicit Letters(Pages& p) : pages(p) {}
    struct Letter {
        std::shared_ptr<TexturePlace> place;  // null: nothing to see, such as a space
        float x, y, width, height;            // on the place, in pixels
        float left, top;                      // from the origin on the base line to the top left corner
    };
    // Sizes and strokes count in quarters of a pixel.
    const Letter& Get(const Font& font, std::uint32_t glyph, int size, int stroke);
    void BeginFrame();  // forgets all when there are too many; never within a frame
private:
    static constexpr int sheetSide = 512, gap = 4, maxSheets = 12;
    Pages& pages;
    std::unordered_map<std::uint64_t, Letter> known;
    std::vector<std::shared_ptr<TexturePlace>> sheets;
    int x = sheetSide, y = sheetSide, row = 0;  // where the next letter goes on the last sheet
};

}
