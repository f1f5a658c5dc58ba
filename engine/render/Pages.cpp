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

Pages::Pages() : shared(std::make_shared<Shared>()) { shared->array = std::make_shared<GLuint>(0); }
Pages::~Pages() {
    white.reset();
    glDeleteTextures(1, shared->array.get());
}

void Pages::Grow() {
    int before = shared->layers, now = before ? before + 4 : 2;  // two are enough for a first scene
    GLuint old = *shared->array;
    *shared->array = MakeArray(side, side, now, Decoding::levelCount);
    shared->layers = now;
    if (!before)
        return;
    GLuint frame = 0;
    glGenFramebuffers(1, &frame);
    glBindFramebuffer(GL_READ_FRAMEBUFFER, frame);
    for (int layer = 0; layer < before; ++layer)
        for (int level = 0; level < Decoding::levelCount; ++level) {
            glFramebufferTextureLayer(GL_READ_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, old, level, layer);
            glCopyTexSubImage3D(GL_TEXTURE_2D_ARRAY, level, 0, 0, layer, 0, 0, side >> level, side >> level);
        }
    glBindFramebuffer(GL_READ_FRAMEBUFFER, 0);
    glDeleteFramebuffers(1, &frame);
    glDeleteTextures(1, &old);
}

std::shared_ptr<TexturePlace> Pages::Reserve(int width, int height) {
    constexpr int step = 1 << (Decoding::levelCount - 1);
    width = (width + step - 1) / step * step;
    height = (height + step - 1) / step * step;
    auto& used = shared->used;
    for (int layer = 0;; ++layer) {
        if (layer == shared->layers)
            Grow();
        // The lowest, then leftmost place that touches the edge of another one or the page's.
        std::vector<int> xs{0}, ys{0};
        for (auto& a : used)
            if (a.layer == layer) {
                xs.push_back(a.x + a.width);
                ys.push_back(a.y + a.height);
            }
        std::sort(ys.begin(), ys.end());
        std::sort(xs.begin(), xs.end());
        for (int y : ys)
            for (int x : xs) {
                if (x + width > side || y + height > side)
                    break;
                bool free = std::none_of(used.begin(), used.end(), [&](auto& a) {
                    return a.layer == layer && a.x < x + width && x < a.x + a.width && a.y < y + height &&
                        y < a.y + a.height;
                });
                if (!free)
                    continue;
                used.push_back({layer, x, y, width, height});
                auto place = std::make_shared<TexturePlace>(
                    TexturePlace{shared->array, layer, float(x), float(y), side, side, false, {}});
                place->release = [all = std::weak_ptr(shared), layer, x, y] {
                    if (auto alive = all.lock())
                        std::erase_if(alive->used, [&](auto& a) { return a.layer == layer && a.x == x && a.y == y; });
                };
                return place;
            }
    }
}

void Pages::Upload(const TexturePlace& place, int x, int y, const Picture& picture, int level) {
    if (picture.pixels.empty())
        return;
    ++uploads;
    glBindTexture(GL_TEXTURE_2D_ARRAY, *place.array);
    glTexSubImage3D(GL_TEXTURE_2D_ARRAY, level, (int(place.x) >> level) + x, (int(place.y) >> level) + y, place.layer,
        picture.width, picture.height, 1, GL_RGBA, GL_UNSIGNED_BYTE, picture.pixels.data());
}

std::shared_ptr<TexturePlace> Pages::Own(int width, int height, int levels) {
    GLuint array = MakeArray(width, height, 1, levels);
    auto place = std::make_shared<TexturePlace>(
        TexturePlace{std::make_shared<GLuint>(array), 0, 0, 0, float(width), float(height), false, {}});
    place->release = [all = std::weak_ptr(shared), array] {
        if (!all.expired())
            glDeleteTextures(1, &array);
    };
    return place;
}

const TexturePlace& Pages::PlaceOf(Texture& texture) {
    if (texture.place)
        return *texture.place;
    auto decoding = std::exchange(texture.decoding, nullptr);
    decoding->Run();
    auto& levels = decoding->levels;
    int width = levels[0].width, height = levels[0].height;
    texture.opaque = !decoding->hasAlpha;
    // A large opaque picture is drawn without blending, so in a call of its own anyway.
    bool own = width > side || height > side || (texture.opaque && width * height > 1024 * 1024);
    texture.place = own ? Own(width, height, Decoding::levelCount) : Reserve(width, height);
    for (int level = 0; level < Decoding::levelCount; ++level)
        Upload(*texture.place, 0, 0, levels[std::size_t(level)], level);
    texture.place->x += float(decoding->borderX);
    texture.place->y += float(decoding->borderY);
    return *texture.place;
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
