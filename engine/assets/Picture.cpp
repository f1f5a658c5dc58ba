#include "engine/assets/Picture.h"
#include <fstream>
#include <png.h>
#include <SDL2/SDL_image.h>

namespace Engine {

void Picture::Premultiply() {
    if (premultiplied)
        return;
    premultiplied = true;
    for (std::size_t i = 0; i < pixels.size(); i += 4)
        if (unsigned a = pixels[i + 3]; a != 255)
            for (int c = 0; c < 3; ++c)
                pixels[i + c] = std::uint8_t((pixels[i + c] * a + 127) / 255);
}

Picture Picture::Half() const {
    Picture out{(width + 1) / 2, (height + 1) / 2, premultiplied, {}};
    out.pixels.resize(std::size_t(out.width) * out.height * 4);
    for (int y = 0; y < out.height; ++y) {
        auto *a = At(0, 2 * y), *b = At(0, std::min(2 * y + 1, height - 1));
        auto* to = out.At(0, y);
        for (int x = 0; x < out.width; ++x) {
            int left = 8 * x, right = std::min(2 * x + 1, width - 1) * 4;
            for (int c = 0; c < 4; ++c)
                *to++ = std::uint8_t((a[left + c] + a[right + c] + b[left + c] + b[right + c] + 2) / 4);
        }
    }
    return out;
}

Picture Picture::Resized(int newWidth, int newHeight) const {
    Picture out{newWidth, newHeight, premultiplied, {}};
    out.pixels.resize(std::size_t(newWidth) * std::size_t(newHeight) * 4);
    using Surface = std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)>;
    auto wrap = [](const Picture& p) {
        return Surface(SDL_CreateRGBSurfaceWithFormatFrom(const_cast<std::uint8_t*>(p.pixels.data()), p.width, p.height,
                           32, p.width * 4, SDL_PIXELFORMAT_RGBA32),
            SDL_FreeSurface);
    };
    auto from = wrap(*this), to = wrap(out);
    if (!from || !to || SDL_SoftStretchLinear(from.get(), nullptr, to.get(), nullptr) != 0)
        throw std::runtime_error(std::string("a picture can't be resized: ") + SDL_GetError());
    return out;
}

Picture Picture::Decode(std::string_view bytes) {
    using Surface = std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)>;
    Surface read(IMG_Load_RW(SDL_RWFromConstMem(bytes.data(), int(bytes.size())), 1), SDL_FreeSurface);
    if (!read)
        throw std::runtime_error(std::string("not a readable picture: ") + IMG_GetError());
    Surface rgba(SDL_ConvertSurfaceFormat(read.get(), SDL_PIXELFORMAT_RGBA32, 0), SDL_FreeSurface);
    if (!rgba)
        throw std::runtime_error(std::string("not a readable picture: ") + SDL_GetError());
    Picture picture{rgba->w, rgba->h, false, {}};
    picture.pixels.resize(std::size_t(rgba->w) * rgba->h * 4);
    for (int y = 0; y < rgba->h; ++y)
        std::copy_n(static_cast<std::uint8_t*>(rgba->pixels) + std::size_t(y) * rgba->pitch, std::size_t(rgba->w) * 4,
            picture.At(0, y));
    return picture;
}

std::optional<std::pair<int, int>> Picture::SizeOf(std::string_view bytes) {
    auto byte = [&](std::size_t i) { return i < bytes.size() ? int(std::uint8_t(bytes[i])) : 0; };
    auto word = [&](std::size_t i) { return byte(i) << 8 | byte(i + 1); };
    if (bytes.starts_with("\x89PNG") && bytes.size() >= 24)
        return std::pair(word(18), word(22));
    if (byte(0) != 0xFF || byte(1) != 0xD8)
        return {};
    for (std::size_t at = 2; at + 9 < bytes.size() && byte(at) == 0xFF;) {  // from segment to segment
        int kind = byte(at + 1);
        if (kind >= 0xC0 && kind <= 0xCF && kind != 0xC4 && kind != 0xC8 && kind != 0xCC)
            return std::pair(word(at + 7), word(at + 5));
        at += 2 + word(at + 2);
    }
    return {};
}

std::string Picture::EncodePng() const {
    png_image image{};
    image.version = PNG_IMAGE_VERSION;
    image.width = png_uint_32(width);
    image.height = png_uint_32(height);
    image.format = PNG_FORMAT_RGBA;
    png_alloc_size_t size = PNG_IMAGE_PNG_SIZE_MAX(image);
    std::string out(size, 0);
    if (!png_image_write_to_memory(&image, out.data(), &size, 0, pixels.data(), 0, nullptr))
        throw std::runtime_error(std::string("PNG: ") + image.message);
    out.resize(size);
    return out;
}

void Picture::Save(const std::string& path) const {
    std::ofstream file(path, std::ios::binary);
    file << EncodePng();
    if (!file.flush())
        throw std::runtime_error(path + ": can't be written");
}

Picture Picture::Load(const std::string& path) {
    std::ifstream file(path, std::ios::binary);
    if (!file)
        throw std::runtime_error(path + ": can't be read");
    std::string bytes{std::istreambuf_iterator<char>(file), {}};
    return Decode(bytes);
}

double DifferentShare(const Picture& a, const Picture& b, int tolerance) {
    if (a.width != b.width || a.height != b.height)
        return 1;
    std::size_t different = 0;
    for (std::size_t i = 0; i < a.pixels.size(); i += 4)
        for (int c = 0; c < 4; ++c)
            if (std::abs(a.pixels[i + c] - b.pixels[i + c]) > tolerance) {
                ++different;
                break;
            }
    return a.pixels.empty() ? 0 : double(different) * 4 / double(a.pixels.size());
}

}
