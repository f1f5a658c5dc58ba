#include "engine/render/Letters.h"

namespace Engine {

Letters::Sheet* Letters::AddSheet(int width, int height) {
    while (sheets.size() >= usualSheets) {
        auto oldest = std::ranges::min_element(sheets, {}, &Sheet::seen);
        if ((*oldest)->seen + 1 >= frame)
            break;  // all are in view
        std::erase_if(known, [&](auto& entry) { return entry.second.sheet == oldest->get(); });
        if (open == oldest->get())
            open = nullptr;
        sheets.erase(oldest);
    }
    return sheets.emplace_back(std::make_unique<Sheet>(pages.Reserve(width, height), frame)).get();
}

const Letters::Letter& Letters::Get(const Font& font, std::uint32_t glyph, int size, int stroke) {
    std::uint64_t key = std::uint64_t(font.id & 0xFF) << 56 | std::uint64_t(glyph & 0xFFFF) << 40 |
        std::uint64_t(size & 0xFFFFF) << 20 | std::uint64_t(stroke & 0xFFFFF);
    auto [found, fresh] = known.try_emplace(key);
    auto& letter = found->second;
    if (!fresh) {
        if (letter.sheet)
            letter.sheet->seen = frame;
        return letter;
    }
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

    if (padded.width > Pages::side || padded.height > Pages::side)
        return letter;  // larger than any screen shows
    int px = 0, py = 0;
    if (padded.width > sheetSide || padded.height > sheetSide)
        letter.sheet = AddSheet(padded.width, padded.height);
    else {
        if (x + padded.width > sheetSide) {
            x = 0;
            y += row;
            row = 0;
        }
        if (!open || y + padded.height > sheetSide) {
            open = AddSheet(sheetSide, sheetSide);
            x = y = row = 0;
        }
        letter.sheet = open;
        px = x;
        py = y;
        x += padded.width;
        row = std::max(row, padded.height);
    }
    letter.sheet->seen = frame;
    letter.left = float(drawn.left);
    letter.top = float(drawn.top);
    letter.width = float(drawn.picture.width);
    letter.height = float(drawn.picture.height);
    letter.x = float(px + gap / 2);
    letter.y = float(py + gap / 2);
    for (int level = 0; level < Decoding::levelCount; ++level) {
        pages.Upload(*letter.sheet->place, px >> level, py >> level, padded, level);
        if (level + 1 < Decoding::levelCount)
            padded = padded.Half();
    }
    return letter;
}

}
