#include "engine/assets/Decoding.h"
#include "engine/assets/Sprite.h"

namespace Engine {

namespace {

// The picture with its edge repeated around it, sides rounded up to whole pixels of the smallest level.
Picture WithBorder(const Picture& source, int bx, int by) {
    constexpr int step = 1 << (Decoding::levelCount - 1);
    Picture out{(source.width + 2 * bx + step - 1) / step * step, (source.height + 2 * by + step - 1) / step * step,
        source.premultiplied, {}};
    out.pixels.resize(std::size_t(out.width) * out.height * 4);
    for (int y = 0; y < out.height; ++y) {
        auto* from = source.At(0, std::clamp(y - by, 0, source.height - 1));
        auto* to = out.At(0, y);
        for (int x = 0; x < bx; ++x)
            std::copy_n(from, 4, to + x * 4);
        std::copy_n(from, std::size_t(source.width) * 4, to + bx * 4);
        for (int x = bx + source.width; x < out.width; ++x)
            std::copy_n(from + (source.width - 1) * 4, 4, to + x * 4);
    }
    return out;
}

}

// Each pixel hands on to its neighbours what it couldn't show.
static std::vector<std::uint16_t> Pack(const Picture& picture) {
    constexpr int bits[] = {5, 6, 5};
    std::vector<std::uint16_t> packed(std::size_t(picture.width) * std::size_t(picture.height));
    for (int c = 0; c < 3; ++c) {
        const int most = (1 << bits[c]) - 1, shift = c == 0 ? 11 : c == 1 ? 5 : 0;
        // Sixteenths of a step of 1 / 255, for this row and the next, with a column to spare on both sides.
        std::vector<int> owed(std::size_t(picture.width) + 2), next(owed.size());
        for (int y = 0; y < picture.height; ++y) {
            for (int x = 0; x < picture.width; ++x) {
                const auto at = std::size_t(x) + 1;
                const int wanted = picture.At(x, y)[c] * 16 + owed[at];
                const int shown = std::clamp((wanted * most + 255 * 8) / (255 * 16), 0, most);
                const int rest = wanted - shown * 255 * 16 / most;
                owed[at + 1] += rest * 7 / 16;
                next[at - 1] += rest * 3 / 16;
                next[at] += rest * 5 / 16;
                next[at + 1] += rest / 16;
                packed[std::size_t(y) * std::size_t(picture.width) + std::size_t(x)] |= std::uint16_t(shown << shift);
            }
            owed.swap(next);
            std::ranges::fill(next, 0);
        }
    }
    return packed;
}

static void AddLevels(std::vector<Picture>& levels) {
    while (int(levels.size()) < Decoding::levelCount)
        levels.push_back(levels.back().Half());
}

// Leaves out clear sides, but for what shines in when the sprite is drawn small.
static void CutClearSides(const Picture& picture, Decoding::Piece& piece) {
    constexpr int kept = 2;
    int left = piece.width, right = -1, top = piece.height, bottom = -1;
    for (int y = 0; y < piece.height; ++y)
        for (int x = 0; x < piece.width; ++x)
            if (picture.At(piece.x + x, piece.y + y)[3]) {
                left = std::min(left, x);
                right = std::max(right, x);
                top = std::min(top, y);
                bottom = y;
            }
    if (right < 0)
        return;
    piece.left = std::max(left - kept, 0);
    piece.top = std::max(top - kept, 0);
    piece.right = std::max(piece.width - 1 - right - kept, 0);
    piece.bottom = std::max(piece.height - 1 - bottom - kept, 0);
}

void Decoding::CutIntoStrips(const Picture& picture) {
    constexpr int step = 1 << (levelCount - 1);
    auto padded = [](int size) { return (size + 2 * border + step - 1) / step * step; };
    // Highest first; names may share a picture.
    std::sort(pieces.begin(), pieces.end());
    pieces.erase(std::unique(pieces.begin(), pieces.end()), pieces.end());
    if (!whole)
        for (auto& piece : pieces)
            CutClearSides(picture, piece);
    std::stable_sort(pieces.begin(), pieces.end(), [](auto& a, auto& b) { return a.SeenHeight() > b.SeenHeight(); });
    std::vector<std::pair<int, int>> sizes;  // of the strips
    struct Room {
        int strip, x, y, width, height;
    };
    std::vector<Room> rooms;  // still free in strips
    for (auto& piece : pieces) {
        const int width = padded(piece.SeenWidth()), height = padded(piece.SeenHeight());
        auto best = rooms.end();  // the lowest that is high enough
        for (auto room = rooms.begin(); room != rooms.end(); ++room)
            if (room->width >= width && room->height >= height && (best == rooms.end() || room->height < best->height))
                best = room;
        if (best == rooms.end()) {
            best = rooms.insert(best, {int(sizes.size()), 0, 0, std::max(stripWidth, width), height});
            sizes.emplace_back(0, height);
        }
        const Room room = *best;
        rooms.erase(best);
        rooms.push_back({room.strip, room.x + width, room.y, room.width - width, room.height});
        rooms.push_back({room.strip, room.x, room.y + height, width, room.height - height});
        piece.strip = room.strip;
        piece.stripX = room.x + border - piece.left;
        piece.stripY = room.y + border - piece.top;
        auto& used = sizes[std::size_t(room.strip)].first;
        used = std::max(used, room.x + width);
    }
    for (auto [width, height] : sizes) {
        strips.push_back({Picture{width, height, true, {}}});
        strips.back()[0].pixels.resize(std::size_t(width) * std::size_t(height) * 4);
    }
    for (auto& piece : pieces) {  // with what surrounds it in the atlas: the same edge, repeated
        auto& strip = strips[std::size_t(piece.strip)][0];
        const int fromX = piece.x + piece.left, toX = fromX + piece.SeenWidth();
        const int fromY = piece.y + piece.top, toY = fromY + piece.SeenHeight();
        const int left = std::max(fromX - border, 0), right = std::min(toX + border, picture.width);
        for (int y = std::max(fromY - border, 0); y < std::min(toY + border, picture.height); ++y)
            std::copy_n(picture.At(left, y), std::size_t(right - left) * 4,
                strip.At(piece.stripX + left - piece.x, piece.stripY + y - piece.y));
    }
    for (auto& levelsOfStrip : strips)
        AddLevels(levelsOfStrip);
    std::sort(pieces.begin(), pieces.end());
}

void Decoding::Add(const Sprite& sprite) {
    pieces.push_back({int(sprite.x), int(sprite.y), int(std::ceil(sprite.width)), int(std::ceil(sprite.height))});
}

void Decoding::Run() {
    std::lock_guard lock(mutex);
    if (done)
        return;
    Picture picture;
    try {
        picture = load();
    } catch (const std::exception& e) {
        error = e.what();
        picture = PlaceholderPicture(128, 128);
    }
    load = nullptr;
    if (int largest = std::max(picture.width, picture.height); largest > pageSize && pieces.empty()) {
        scale = float(pageSize) / float(largest);
        picture = picture.Resized(
            int(std::lround(float(picture.width) * scale)), int(std::lround(float(picture.height) * scale)));
    }
    hasAlpha = false;
    for (std::size_t i = 3; i < picture.pixels.size() && !hasAlpha; i += 4)
        hasAlpha = picture.pixels[i] != 255;
    picture.Premultiply();
    if (!error.empty())
        pieces.clear();
    if (!pieces.empty()) {
        CutIntoStrips(picture);
        done = true;
        return;
    }
    if (const int size = picture.width * picture.height; !hasAlpha && size > 512 * 512) {
        alone = true;
        levels.push_back(WithBorder(picture, 0, 0));  // rows in video memory begin at 4 bytes: even widths
        if (size > 1024 * 1024)
            packed = Pack(levels[0]);
        done = true;
        return;
    }
    borderX = picture.width + 2 * border <= pageSize ? border : 0;
    borderY = picture.height + 2 * border <= pageSize ? border : 0;
    levels.push_back(WithBorder(picture, borderX, borderY));
    AddLevels(levels);
    done = true;
}

DecodingQueue::~DecodingQueue() {
    {
        std::lock_guard lock(mutex);
        ending = true;
        waiting.clear();
    }
    changed.notify_all();
    for (auto& thread : threads)
        thread.join();
}

void DecodingQueue::Add(std::shared_ptr<Decoding> decoding, bool first) {
    std::lock_guard lock(mutex);
    waiting.insert(first ? waiting.begin() : waiting.end(), std::move(decoding));
    if (threads.size() < std::clamp(std::thread::hardware_concurrency() / 2, 1u, 4u))
        threads.emplace_back([this] { Work(); });
    changed.notify_one();
}

void DecodingQueue::Work() {
    std::unique_lock lock(mutex);
    while (true) {
        changed.wait(lock, [this] { return ending || !waiting.empty(); });
        if (ending)
            return;
        auto next = std::move(waiting.front());
        waiting.pop_front();
        lock.unlock();
        next->Run();
        next.reset();
        lock.lock();
    }
}

std::shared_ptr<Sprite> SpriteOf(Picture picture, std::string name) {
    auto texture = std::make_shared<Texture>();
    texture->name = name;
    texture->width = picture.width;
    texture->height = picture.height;
    texture->decoding = std::make_shared<Decoding>();
    texture->decoding->load = [picture = std::move(picture)] { return picture; };
    auto sprite = std::make_shared<Sprite>();
    sprite->name = std::move(name);
    sprite->width = float(texture->width);
    sprite->height = float(texture->height);
    sprite->texture = std::move(texture);
    return sprite;
}

Picture PlaceholderPicture(int width, int height) {
    // A cream plate with a berry rim and a question mark of dots: seen at once, and ugly to nobody.
    static constexpr const char* mark[] = {".XXX.", "X...X", "....X", "...X.", "..X..", ".....", "..X.."};
    Picture picture{width, height, false, {}};
    picture.pixels.resize(std::size_t(width) * height * 4);
    float side = float(std::min(width, height)), radius = side * 0.2f, rim = std::max(1.0f, side * 0.06f),
          dot = side * 0.085f;
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x) {
            float px = x + 0.5f - width / 2.0f, py = y + 0.5f - height / 2.0f;
            float dx = std::max(std::abs(px) - (width / 2.0f - radius), 0.0f),
                  dy = std::max(std::abs(py) - (height / 2.0f - radius), 0.0f);
            float inside = radius - std::hypot(dx, dy);  // the distance to the edge, positive inside
            std::array<int, 3> color{255, 240, 207};
            if (inside < rim)
                color = {228, 44, 105};
            int column = int(std::floor(px / dot + 2.5f)), row = int(std::floor(py / dot + 3.5f));
            if (column >= 0 && column < 5 && row >= 0 && row < 7 && mark[row][column] == 'X')
                color = {228, 44, 105};
            auto* at = picture.At(x, y);
            for (int i = 0; i < 3; ++i)
                at[i] = std::uint8_t(color[i]);
            at[3] = std::uint8_t(std::clamp(inside + 0.5f, 0.0f, 1.0f) * 255);
        }
    return picture;
}

}
