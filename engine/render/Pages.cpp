#include "engine/render/Pages.h"

namespace Engine {

static GLuint MakeArray(int width, int height, int layers, int levels) {
    GLuint array = 0;
    glGenTextures(1, &array);
    glBindTexture(GL_TEXTURE_2D_ARRAY, array);
    glTexStorage3D(GL_TEXTURE_2D_ARRAY, levels, GL_RGBA8, width, height, layers);
    glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_MIN_FILTER, levels > 1 ? GL_LINEAR_MIPMAP_NEAREST : GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
    return array;
}

Pages::Pages() : banks(std::make_shared<std::vector<std::unique_ptr<Bank>>>()) {}
Pages::~Pages() {
    white.reset();
    for (auto& bank : *banks) glDeleteTextures(1, &bank->array);
    banks->clear();                             // places that live on find nothing to give back
}

std::shared_ptr<TexturePlace> Pages::Reserve(int width, int height) {
    constexpr int step = 1 << (Decoding::levelCount - 1);
    width = (width + step - 1) / step * step;
    height = (height + step - 1) / step * step;
    for (std::size_t b = 0;; ++b) {
        if (b == banks->size()) banks->push_back(std::make_unique<Bank>(Bank{MakeArray(side, side, layers, Decoding::levelCount), {}}));
        auto& bank = *(*banks)[b];
        for (int layer = 0; layer < layers; ++layer) {
            // The lowest, then leftmost place that touches the edge of another one or the page's.
            std::vector<int> xs{0}, ys{0};
            for (auto& a : bank.used) if (a.layer == layer) xs.push_back(a.x + a.width), ys.push_back(a.y + a.height);
            std::sort(ys.begin(), ys.end());
            std::sort(xs.begin(), xs.end());
            for (int y : ys)
                for (int x : xs) {
                    if (x + width > side || y + height > side) break;
                    Area wanted{layer, x, y, width, height};
                    bool free = std::none_of(bank.used.begin(), bank.used.end(), [&](auto& a) {
                        return a.layer == layer && a.x < x + width && x < a.x + a.width && a.y < y + height && y < a.y + a.height;
                    });
                    if (!free) continue;
                    bank.used.push_back(wanted);
                    auto place = std::make_shared<TexturePlace>(TexturePlace{bank.array, layer, float(x), float(y), side, side, false, true, {}});
                    place->release = [all = std::weak_ptr(banks), b, layer, x, y] {
                        if (auto alive = all.lock(); alive && b < alive->size())
                            std::erase_if((*alive)[b]->used, [&](auto& a) { return a.layer == layer && a.x == x && a.y == y; });
                    };
                    return place;
                }
        }
    }
}

void Pages::Upload(const TexturePlace& place, int x, int y, const Picture& picture, int level) {
    if (picture.pixels.empty()) return;
    ++uploads;
    glBindTexture(GL_TEXTURE_2D_ARRAY, place.array);
    glTexSubImage3D(GL_TEXTURE_2D_ARRAY, level, (int(place.x) >> level) + x, (int(place.y) >> level) + y, place.layer, picture.width, picture.height, 1,
                    GL_RGBA, GL_UNSIGNED_BYTE, picture.pixels.data());
}

std::shared_ptr<TexturePlace> Pages::Own(int width, int height, int levels) {
    GLuint array = MakeArray(width, height, 1, levels);
    auto place = std::make_shared<TexturePlace>(TexturePlace{array, 0, 0, 0, float(width), float(height), false, false, {}});
    place->release = [all = std::weak_ptr(banks), array] { if (all.lock()) glDeleteTextures(1, &array); };
    return place;
}

const TexturePlace& Pages::PlaceOf(Texture& texture) {
    if (texture.place) return *texture.place;
    auto decoding = std::exchange(texture.decoding, nullptr);
    decoding->Run();
    auto& levels = decoding->levels;
    int width = levels[0].width, height = levels[0].height;
    texture.opaque = !decoding->hasAlpha;
    // A large opaque picture is drawn without blending, so in a call of its own anyway.
    bool own = width > side || height > side || (texture.opaque && width * height > 1024 * 1024);
    texture.place = own ? Own(width, height, Decoding::levelCount) : Reserve(width, height);
    for (int level = 0; level < Decoding::levelCount; ++level) Upload(*texture.place, 0, 0, levels[std::size_t(level)], level);
    texture.place->x += float(decoding->borderX);
    texture.place->y += float(decoding->borderY);
    return *texture.place;
}

const TexturePlace& Pages::White() {
    if (!white) {
        white = Reserve(8, 8);
        for (int level = 0; level < Decoding::levelCount; ++level)
            Upload(*white, 0, 0, {8 >> level, 8 >> level, true, std::vector<std::uint8_t>(std::size_t(256 >> 2 * level), 255)}, level);
    }
    return *white;
}

}
