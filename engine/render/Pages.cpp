#include "engine/render/Pages.h"

namespace Engine {

static GLuint MakeArray(int width, int height, int layers, int levels, GLenum format = GL_RGBA8) {
    GLuint array = 0;
    glGenTextures(1, &array);
    glBindTexture(GL_TEXTURE_2D_ARRAY, array);
    glTexStorage3D(GL_TEXTURE_2D_ARRAY, levels, format, width, height, layers);
    glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_MIN_FILTER, levels > 1 ? GL_LINEAR_MIPMAP_NEAREST : GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
    return array;
}

static std::size_t BytesOf(int width, int height, int layers, int levels) {
    std::size_t bytes = 0;
    for (int level = 0; level < levels; ++level)
        bytes += std::size_t(std::max(width >> level, 1)) * std::size_t(std::max(height >> level, 1)) * 4;
    return bytes * std::size_t(layers);
}

Pages::Pages() : shared(std::make_shared<Shared>()) {}
Pages::~Pages() {
    white.reset();
    for (auto& book : shared->books)
        Close(book);
}

void Pages::Open(Book& book) {
    if (book.array)
        return;
    shared->untidy = true;  // others may fit in
    book.array = MakeArray(side, HeightOf(book.firstPage), book.pages, Decoding::levelCount);
    shared->bytes += BytesOf(side, HeightOf(book.firstPage), book.pages, Decoding::levelCount);
}
void Pages::Close(Book& book) {
    if (!book.array)
        return;
    glDeleteTextures(1, &book.array);
    book.array = 0;
    shared->bytes -= BytesOf(side, HeightOf(book.firstPage), book.pages, Decoding::levelCount);
}

// The lowest, then leftmost place that touches the edge of another one or the page's.
bool Pages::FindRoom(const std::vector<Area>& used, int layer, Area& area) {
    std::vector<int> ys{0};
    for (auto& a : used)
        if (a.layer == layer)
            ys.push_back(a.y + a.height);
    std::sort(ys.begin(), ys.end());
    for (int y : ys)
        for (int x = 0; x + area.width <= side && y + area.height <= HeightOf(layer);) {
            auto inTheWay = std::ranges::find_if(used, [&](auto& a) {
                return a.layer == layer && a.x < x + area.width && x < a.x + a.width && a.y < y + area.height &&
                    y < a.y + a.height;
            });
            if (inTheWay == used.end()) {
                area.layer = layer;
                area.x = x;
                area.y = y;
                return true;
            }
            x = inTheWay->x + inTheWay->width;
        }
    return false;
}

std::shared_ptr<TexturePlace> Pages::Reserve(int width, int height) {
    constexpr int step = 1 << (Decoding::levelCount - 1);
    Area area{++shared->lastId, 0, 0, 0, (width + step - 1) / step * step, (height + step - 1) / step * step, {}};
    // What books are open is filled before another one is; the main one is never the first.
    const bool isFirst = std::ranges::none_of(shared->books, &Book::array);
    for (bool open : {true, false})
        for (std::size_t i = 0; i < bookCount; ++i) {
            auto& book = shared->books[(i + isFirst) % bookCount];
            if (bool(book.array) != open)
                continue;
            for (int page = book.firstPage; page < book.firstPage + book.pages; ++page) {
                if (!FindRoom(shared->used, page, area))
                    continue;
                Open(book);
                auto place = std::make_shared<TexturePlace>(TexturePlace{
                    shared->mark, page, float(area.x), float(area.y), side, float(HeightOf(page)), false, {}});
                place->release = [all = std::weak_ptr(shared), id = area.id] {
                    if (auto alive = all.lock()) {
                        std::erase_if(alive->used, [&](auto& a) { return a.id == id; });
                        alive->untidy = true;
                    }
                };
                place->bytes = BytesOf(area.width, area.height, 1, Decoding::levelCount);
                area.place = place;
                shared->used.push_back(std::move(area));
                return place;
            }
        }
    return Own(area.width, area.height, Decoding::levelCount);
}

void Pages::Move(const Area& from, const Area& to) {
    auto place = from.place.lock();
    if (!place)
        return;
    auto &source = shared->books[std::size_t(BookOf(from.layer))],
         &target = shared->books[std::size_t(BookOf(to.layer))];
    glBindTexture(GL_TEXTURE_2D_ARRAY, target.array);
    for (int level = 0; level < Decoding::levelCount; ++level) {
        glFramebufferTextureLayer(
            GL_READ_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, source.array, level, from.layer - source.firstPage);
        glCopyTexSubImage3D(GL_TEXTURE_2D_ARRAY, level, to.x >> level, to.y >> level, to.layer - target.firstPage,
            from.x >> level, from.y >> level, from.width >> level, from.height >> level);
    }
    place->layer = to.layer;
    place->x += float(to.x - from.x);
    place->y += float(to.y - from.y);
    place->pageHeight *= float(HeightOf(to.layer)) / float(HeightOf(from.layer));
}

void Pages::Tidy() {
    if (!std::exchange(shared->untidy, false))
        return;
    for (int last = bookCount - 1; last > 0; --last) {  // the main one stays
        auto& book = shared->books[std::size_t(last)];
        if (!book.array)
            continue;
        // All of it must fit into the other open books; otherwise moving would free nothing.
        auto after = shared->used;
        std::vector<std::pair<Area, Area>> moves;
        for (auto& area : shared->used)
            if (BookOf(area.layer) == last)
                moves.emplace_back(area, area);
        std::erase_if(after, [&](auto& a) { return BookOf(a.layer) == last; });
        std::sort(moves.begin(), moves.end(), [](auto& a, auto& b) { return a.first.height > b.first.height; });
        const bool fits = std::ranges::all_of(moves, [&](auto& move) {
            for (auto& other : shared->books)
                for (int page = other.firstPage; page < other.firstPage + other.pages; ++page)
                    if (other.array && &other != &book && FindRoom(after, page, move.second)) {
                        after.push_back(move.second);
                        return true;
                    }
            return false;
        });
        if (!fits)
            continue;
        GLuint frame = 0;
        glGenFramebuffers(1, &frame);
        glBindFramebuffer(GL_READ_FRAMEBUFFER, frame);
        for (auto& [from, to] : moves)
            Move(from, to);
        glBindFramebuffer(GL_READ_FRAMEBUFFER, 0);
        glDeleteFramebuffers(1, &frame);
        shared->used = std::move(after);
        Close(book);
    }
}

std::vector<std::pair<std::size_t, std::string>> Pages::Describe() const {
    std::vector<std::pair<std::size_t, std::string>> list;
    for (auto& book : shared->books) {
        if (!book.array)
            continue;
        std::size_t used = 0;
        for (auto& area : shared->used)
            if (area.layer >= book.firstPage && area.layer < book.firstPage + book.pages)
                used += BytesOf(area.width, area.height, 1, Decoding::levelCount);
        std::size_t bytes = BytesOf(side, HeightOf(book.firstPage), book.pages, Decoding::levelCount);
        list.emplace_back(bytes,
            "shared pages from " + std::to_string(book.firstPage) + ", " + std::to_string(used * 100 / bytes) +
                " % full");
    }
    return list;
}

void Pages::Upload(const TexturePlace& place, int x, int y, const Picture& picture, int level) {
    if (picture.pixels.empty())
        return;
    ++uploads;
    auto& book = shared->books[std::size_t(BookOf(place.layer))];
    bool own = place.array != shared->mark;
    glBindTexture(GL_TEXTURE_2D_ARRAY, own ? *place.array : book.array);
    glTexSubImage3D(GL_TEXTURE_2D_ARRAY, level, (int(place.x) >> level) + x, (int(place.y) >> level) + y,
        own ? 0 : place.layer - book.firstPage, picture.width, picture.height, 1, GL_RGBA, GL_UNSIGNED_BYTE,
        picture.pixels.data());
}

std::shared_ptr<TexturePlace> Pages::Own(int width, int height, int levels, GLenum format) {
    GLuint array = MakeArray(width, height, 1, levels, format);
    auto place = std::make_shared<TexturePlace>(
        TexturePlace{std::make_shared<GLuint>(array), 0, 0, 0, float(width), float(height), false, {}});
    std::size_t bytes = BytesOf(width, height, 1, levels) / (format == GL_RGB565 ? 2 : 1);
    shared->bytes += bytes;
    place->bytes = bytes;
    place->release = [all = std::weak_ptr(shared), array, bytes] {
        if (auto alive = all.lock()) {
            glDeleteTextures(1, &array);
            alive->bytes -= bytes;
        }
    };
    return place;
}

const TexturePlace::Piece* TexturePlace::FindPiece(float fileX, float fileY) const {
    Piece wanted{int(fileX), int(fileY), nullptr, 0, 0};
    auto found = std::lower_bound(pieces.begin(), pieces.end(), wanted);
    return found == pieces.end() || wanted < *found ? nullptr : &*found;
}

const TexturePlace& Pages::PlaceOf(Texture& texture) {
    while (!texture.place)
        Bring(texture);
    return *texture.place;
}

void Pages::Bring(Texture& texture) {
    constexpr std::size_t step = 4 << 20;  // bytes
    auto& decoding = *texture.decoding;
    decoding.Run();
    if (decoding.pieces.empty())
        return BringWhole(texture);
    if (!texture.coming)
        texture.coming = std::make_shared<TexturePlace>();
    auto& strips = texture.coming->strips;
    const std::size_t memory = shared->bytes;
    for (std::size_t sent = 0; strips.size() < decoding.strips.size();) {
        if (sent > step || shared->bytes > memory)  // new memory takes its time, too
            return;
        auto levels = std::move(decoding.strips[strips.size()]);
        auto& strip = *strips.emplace_back(Reserve(levels[0].width, levels[0].height));
        for (int level = 0; level < Decoding::levelCount; ++level)
            Upload(strip, 0, 0, levels[std::size_t(level)], level);
        sent += levels[0].pixels.size();
    }
    for (auto& p : decoding.pieces)
        texture.coming->pieces.push_back(
            {p.x, p.y, strips[std::size_t(p.strip)].get(), float(p.stripX), float(p.stripY),
                {float(p.left) / float(p.width), float(p.bottom) / float(p.height), 1 - float(p.right) / float(p.width),
                    1 - float(p.top) / float(p.height)}});
    texture.opaque = !decoding.hasAlpha;
    texture.place = std::move(texture.coming);
    texture.decoding = nullptr;
}

void Pages::BringWhole(Texture& texture) {
    auto decoding = std::exchange(texture.decoding, nullptr);
    texture.opaque = !decoding->hasAlpha;
    auto& levels = decoding->levels;
    const int width = levels[0].width, height = levels[0].height;
    const bool isPacked = !decoding->packed.empty();
    // What stands alone is drawn without blending, so in a call of its own anyway.
    texture.place = decoding->alone ? Own(width, height, 1, isPacked ? GL_RGB565 : GL_RGBA8) : Reserve(width, height);
    if (isPacked) {
        glTexSubImage3D(GL_TEXTURE_2D_ARRAY, 0, 0, 0, 0, width, height, 1, GL_RGB, GL_UNSIGNED_SHORT_5_6_5,
            decoding->packed.data());
        ++uploads;
    } else
        for (int level = 0; level < int(levels.size()); ++level)
            Upload(*texture.place, 0, 0, levels[std::size_t(level)], level);
    texture.place->pageWidth /= decoding->scale;  // sprites count in the file's pixels
    texture.place->pageHeight /= decoding->scale;
    texture.place->x += float(decoding->borderX) / decoding->scale;
    texture.place->y += float(decoding->borderY) / decoding->scale;
}

const TexturePlace& Pages::White() {
    if (!white) {
        white = Reserve(8, 8);
        for (int level = 0; level < Decoding::levelCount; ++level)
            Upload(*white, 0, 0,
                {8 >> level, 8 >> level, true, std::vector<std::uint8_t>(std::size_t(256 >> 2 * level), 255)}, level);
    }
    return *white;
}

}
