#include "engine/render/Letters.h"

namespace Engine {

void Letters::BeginFrame() {
    if (sheets.size() <= maxSheets)
        return;
    known.clear();
    sheets.clear();
    x = y = sheetSide;
    row = 0;
}

const Letters::Letter& Letters::Get(const Font& font, std::uint32_t glyph, int size, int stroke) {
    std::uint64_t key = std::uint64_t(font.id & 0xFF) << 56 | std::uint64_t(glyph & 0xFFFF) << 40 |
        std::uint64_t(size & 0xFFFFF) << 20 | std::uint64_t(stroke & 0xFFFFF);
    auto [found, fresh] = known.try_emplace(key);
    auto& letter = found->second;
    if (!fresh)
        return letter;
    auto drawn = font.Draw(glyph, float(size) / 4, float(stroke) / 4);
    if (drawn.picture.pixels.empty())
        return letter;

    // Clear ground around it, whole pixels on all levels.
    constexpr int step = 1 << (Decoding::levelCount - 1);
    Picture padded{(drawn.picture.width + gap + step - 1) / step * step,
        (drawn.picture.height + gap + step - 1) / step * step, true, {}};
    padded.pixels.resize(std::size_t(padded.width) * padded.height * 4);
    for (int r = 0; r < drawn.picture.height; ++r)
        std::copy_n(drawn.picture.At(0, r), std::size_t(drawn.picture.width) * 4, padded.At(gap / 2, r + gap / 2));

    letter = {
        nullptr, 0, 0, float(drawn.picture.width), float(drawn.picture.height), float(drawn.left), float(drawn.top)};
    int px = 0, py = 0;
    if (padded.width > sheetSide || padded.height > sheetSide)
        letter.place = padded.width > Pages::side || padded.height > Pages::side
            ? nullptr
            : pages.Reserve(padded.width, padded.height);
    else {
        if (x + padded.width > sheetSide) {
            x = 0;
            y += row;
            row = 0;
        }
        if (y + padded.height > sheetSide) {
            sheets.push_back(pages.Reserve(sheetSide, sheetSide));
            x = y = row = 0;
        }
        letter.place = sheets.back();
        px = x;
        py = y;
        x += padded.width;
        row = std::max(row, padded.height);
    }
    if (!letter.place)
        return letter;  // larger than any screen shows
    letter.x = float(px + gap / 2);
    letter.y = float(py + gap / 2);
    for (int level = 0; level < Decoding::levelCount; ++level) {
        pages.Upload(*letter.place, px >> level, py >> level, padded, level);
        if (level + 1 < Decoding::levelCount)
            padded = padded.Half();
    }
    return letter;
}

}
