#pragma once
#include "engine/assets/Picture.h"
#include <cstring>

// The pictures side by side, all as large as the first, with so many in a row.
inline Engine::Picture Sheet(const std::vector<Engine::Picture>& shots, int columns) {
    auto& first = shots.front();
    const int count = int(shots.size());
    columns = std::min(columns, count);
    Engine::Picture sheet;
    sheet.width = first.width * columns;
    sheet.height = first.height * ((count + columns - 1) / columns);
    sheet.pixels.resize(std::size_t(sheet.width) * std::size_t(sheet.height) * 4);
    for (int i = 0; i < count; ++i)
        for (int y = 0; y < first.height; ++y)
            std::memcpy(sheet.At(i % columns * first.width, i / columns * first.height + y),
                shots[std::size_t(i)].At(0, y), std::size_t(first.width) * 4);
    return sheet;
}
