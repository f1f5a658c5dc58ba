#include "engine/assets/Assets.h"
#include "engine/assets/Decoding.h"
#include "engine/assets/Font.h"
#include "engine/base/Json.h"
#include "engine/scene/SceneManager.h"
#include <filesystem>
#include <fstream>
#include <ranges>
#ifdef __GLIBC__
#include <malloc.h>
#endif

namespace Engine {

namespace {

// As an atlas's JSON names them.
struct SpriteEntry {
    std::string name;
    float x = 0, y = 0, w = 0, h = 0, pivotX = 0.5f, pivotY = 0.5f, left = 0, bottom = 0, right = 0, top = 0;
    float pixelsPerUnit = 0;  // 0: the atlas's own
    REFLECT(name, x, y, w, h, pivotX, pivotY, left, bottom, right, top, pixelsPerUnit)
};
struct AtlasFile {
    float pixelsPerUnit = 100;
    bool whole = false;  // as Texture::whole
    std::vector<SpriteEntry> sprites;
    REFLECT(pixelsPerUnit, whole, sprites)
};

class Folder : public AssetSource {
    std::string folder;
    std::filesystem::path PathOf(std::string_view path) const { return std::filesystem::path(folder) / path; }

public:
    explicit Folder(std::string f) : folder(std::move(f)) {}
    std::optional<std::string> Read(std::string_view path, std::size_t most) override {
        if (!Has(path))
            return {};
        std::ifstream file(PathOf(path), std::ios::binary);
        if (!file)
            return {};
        std::string bytes(std::min(most, std::size_t(std::filesystem::file_size(PathOf(path)))), 0);
        file.read(bytes.data(), std::streamsize(bytes.size()));
        return bytes;
    }
    bool Has(std::string_view path) override {
        std::error_code e;
        return std::filesystem::is_regular_file(PathOf(path), e);
    }
    std::string Describe() const override { return folder; }
};

// A soft round spot: what particles are without a sprite.
Picture Spot() {
    Picture p{64, 64, false, std::vector<std::uint8_t>(64 * 64 * 4, 255)};
    for (int y = 0; y < 64; ++y)
        for (int x = 0; x < 64; ++x) {
            float d = std::clamp(1 - std::hypot(x - 31.5f, y - 31.5f) / 31, 0.0f, 1.0f);
            p.At(x, y)[3] = std::uint8_t(255 * d * d * (3 - 2 * d));
        }
    return p;
}

}

std::unique_ptr<AssetSource> FolderSource(std::string folder) { return std::make_unique<Folder>(std::move(folder)); }

struct Assets::Inside {
    std::vector<std::shared_ptr<AssetSource>> sources;
    std::map<std::string, SpritePtr, std::less<>> sprites;
    std::map<std::string, std::vector<std::string>, std::less<>> atlases;  // read ones, with their sprites in order
    std::map<std::string, std::unique_ptr<Font>, std::less<>> fonts;
    std::set<std::string, std::less<>> reported;
    std::set<TexturePtr> preloaded, preloadedBefore;  // in this scene and, while it settles, the one before
    std::set<TexturePtr> lent;                        // loaded only because somebody borrowed them
    std::vector<std::weak_ptr<const std::vector<TexturePtr>>> loans;
    std::vector<TexturePtr> awaited;  // preloaded, and not in video memory yet
    std::weak_ptr<const int> cover, postponement;
    bool leftOut = false;    // in the latest frame
    int framesToSettle = 0;  // until a new scene has been drawn below its cover, and holds what it shows
    DecodingQueue queue;

    struct Found {
        std::string bytes, place;
    };
    std::optional<Found> Read(std::string_view path) {
        for (auto& source : sources)
            if (auto bytes = source->Read(path))
                return Found{std::move(*bytes), source->Describe() + "/" + std::string(path)};
        return {};
    }
    // Whoever decodes a picture reads it: files of megabytes would hold up a frame.
    struct PictureFile {
        std::shared_ptr<AssetSource> source;
        std::string path, start;
    };
    std::optional<PictureFile> FindPicture(std::string path) {
        constexpr std::size_t enough = 1 << 16;  // to know its size
        for (auto& source : sources)
            if (auto start = source->Read(path, enough))
                return PictureFile{source, std::move(path), std::move(*start)};
        return {};
    }
    TexturePtr MakeTexture(std::string name, const PictureFile& file) {
        auto texture = std::make_shared<Texture>();
        texture->name = std::move(name);
        if (auto size = Picture::SizeOf(file.start))
            std::tie(texture->width, texture->height) = *size;
        else
            texture->width = texture->height = 128;
        texture->decoding = MakeDecoding(file);
        return texture;
    }
    static std::shared_ptr<Decoding> MakeDecoding(const PictureFile& file) {
        auto decoding = std::make_shared<Decoding>();
        decoding->source = file.source->Describe() + "/" + file.path;
        decoding->load = [source = file.source, path = file.path] {
            return Picture::Decode(source->Read(path).value_or(""));
        };
        return decoding;
    }
    std::set<TexturePtr> Borrowed() const {
        std::set<TexturePtr> all;
        for (auto& loan : loans)
            if (auto textures = loan.lock())
                all.insert(textures->begin(), textures->end());
        return all;
    }
    // Gives its video memory back. Who shows it after all has it read again.
    void PutAway(Texture& texture) {
        const bool isAtlas = atlases.contains(texture.name);
        for (auto path : {"atlases/" + texture.name + ".png", texture.name + ".png", texture.name + ".jpg"})
            if (auto file = path.starts_with("atlases/") == isAtlas ? FindPicture(path) : std::nullopt) {
                auto decoding = MakeDecoding(*file);
                decoding->whole = texture.whole;
                if (isAtlas)
                    for (auto& [name, sprite] : sprites)
                        if (sprite->texture.get() == &texture)
                            decoding->Add(*sprite);
                texture.decoding = std::move(decoding);
                texture.place = nullptr;
                return;
            }
    }
    SpritePtr AddMade(std::string name, int width, int height, std::function<Picture()> make) {
        auto texture = std::make_shared<Texture>();
        texture->name = name;
        texture->width = width;
        texture->height = height;
        texture->decoding = std::make_shared<Decoding>();
        texture->decoding->load = std::move(make);
        auto sprite = std::make_shared<Sprite>();
        sprite->name = name;
        sprite->texture = texture;
        sprite->width = float(width);
        sprite->height = float(height);
        return sprites[std::move(name)] = sprite;
    }
    void ReadAtlas(Assets& assets, const std::string& name);
    void ReadPicture(const std::string& name);
    void Read(Assets& assets, std::string_view spriteName);
};

Assets::Assets() : inside(std::make_unique<Inside>()) {
#ifdef __GLIBC__
    // Pictures are large and gone soon: their memory goes back at once, instead of staying with the thread that decoded
    // them. It halves what the game holds after some levels.
    mallopt(M_MMAP_THRESHOLD, 1 << 20);
#endif
    inside->AddMade("engine/spot", 64, 64, Spot);
    inside->AddMade("engine/missing", 128, 128, [] { return PlaceholderPicture(128, 128); });
    inside->atlases["engine"] = {"spot", "missing"};
}
Assets::~Assets() = default;

void Assets::Mount(std::unique_ptr<AssetSource> source) {
    inside->sources.push_back(std::move(source));
    // What was missing may have arrived.
    std::erase_if(inside->sprites, [](auto& s) { return s.second->missing && s.first != "engine/missing"; });
    std::erase_if(inside->atlases, [](auto& a) { return a.second.empty(); });
    inside->reported.clear();
}

void Assets::Inside::ReadAtlas(Assets& assets, const std::string& name) {
    auto& list = atlases[name];  // stays empty when the atlas is absent or broken
    auto json = Read("atlases/" + name + ".json");
    if (!json)
        return;
    AtlasFile file;
    try {
        file = FromJson<AtlasFile>(json->bytes, {.strict = true, .source = json->place});
    } catch (const std::exception& e) {
        assets.world().journal.Write(Severity::Error, e.what());
        return;
    }
    if (file.pixelsPerUnit <= 0) {
        assets.world().journal.Write(Severity::Error, json->place + ": pixelsPerUnit: a number above 0 expected");
        return;
    }
    auto picture = FindPicture("atlases/" + name + ".png");
    if (!picture) {
        assets.world().journal.Write(
            Severity::Error, json->place + ": its picture atlases/" + name + ".png is missing");
        return;
    }
    auto texture = MakeTexture(name, *picture);
    texture->whole = texture->decoding->whole = file.whole;
    for (auto& e : file.sprites) {
        if (e.x < 0 || e.y < 0 || e.w <= 0 || e.h <= 0 || e.x + e.w > float(texture->width) ||
            e.y + e.h > float(texture->height)) {
            assets.world().journal.Write(
                Severity::Error, json->place + ": sprite " + e.name + " lies outside its picture");
            continue;
        }
        auto sprite =
            std::make_shared<Sprite>(Sprite{name + "/" + e.name, texture, e.x, e.y, e.w, e.h, {e.pivotX, e.pivotY},
                {e.left, e.bottom, e.right, e.top}, e.pixelsPerUnit > 0 ? e.pixelsPerUnit : file.pixelsPerUnit});
        sprites[sprite->name] = sprite;
        list.push_back(e.name);
        texture->decoding->Add(*sprite);
    }
    if (assets.decodeWhenFound)
        queue.Add(texture->decoding);
}

void Assets::Inside::ReadPicture(const std::string& name) {
    for (auto* ending : {".png", ".jpg"})
        if (auto file = FindPicture(name + ending)) {
            auto texture = MakeTexture(name, *file);
            texture->opaque = ending == std::string_view(".jpg");
            auto sprite = std::make_shared<Sprite>();
            sprite->name = name;
            sprite->texture = texture;
            sprite->width = float(texture->width);
            sprite->height = float(texture->height);
            sprites[name] = sprite;
            return;
        }
}

void Assets::Inside::Read(Assets& assets, std::string_view name) {
    if (name.starts_with("pictures/"))
        return ReadPicture(std::string(name));
    auto slash = name.rfind('/');
    if (slash == name.npos)
        return;
    if (std::string atlas(name.substr(0, slash)); !atlases.contains(atlas))
        ReadAtlas(assets, atlas);
}

SpritePtr Assets::FindSprite(std::string_view name) {
    auto& in = *inside;
    auto found = in.sprites.find(name);
    if (found == in.sprites.end()) {
        in.Read(*this, name);
        found = in.sprites.find(name);
        if (found != in.sprites.end() && decodeWhenFound && name.starts_with("pictures/"))
            in.queue.Add(found->second->texture->decoding);
    }
    if (found != in.sprites.end())
        return found->second;
    world().journal.Write(Severity::Error,
        "Sprite \"" + std::string(name) + "\" is missing: " +
            (name.starts_with("pictures/") ? "no " + std::string(name) + ".png or .jpg"
                                           : "no such entry in atlases/" +
                        std::string(name.substr(0, std::min(name.rfind('/'), name.size()))) + ".json"));
    auto placeholder = std::make_shared<Sprite>(*in.sprites.find("engine/missing")->second);
    placeholder->name = name;
    placeholder->missing = true;
    return in.sprites[placeholder->name] = placeholder;
}

bool Assets::HasSprite(std::string_view name) {
    auto found = inside->sprites.find(name);
    if (found == inside->sprites.end()) {
        inside->Read(*this, name);
        found = inside->sprites.find(name);
    }
    return found != inside->sprites.end() && !found->second->missing;
}

std::vector<std::string> Assets::SpritesOf(std::string_view atlas) {
    std::string name(atlas);
    if (!inside->atlases.contains(name))
        inside->ReadAtlas(*this, name);
    return inside->atlases[name];
}

std::optional<std::string> Assets::ReadText(std::string_view path) {
    if (auto found = inside->Read(path))
        return std::move(found->bytes);
    return {};
}

std::optional<std::string> Assets::ReadBuiltIn(std::string_view path) {
    for (auto& source : inside->sources)
        if (source->IsBuiltIn())
            if (auto bytes = source->Read(path))
                return bytes;
    return {};
}

bool Assets::Has(std::string_view path) {
    return std::any_of(inside->sources.begin(), inside->sources.end(), [&](auto& source) { return source->Has(path); });
}

Font* Assets::FindFont(std::string_view name) {
    auto& fonts = inside->fonts;
    if (auto found = fonts.find(name); found != fonts.end())
        return found->second.get();
    std::string path = "fonts/" + std::string(name) + ".ttf", problem = path + ": missing font";
    if (auto file = inside->Read(path)) {
        try {
            return (fonts[std::string(name)] = std::make_unique<Font>(std::string(name), std::move(file->bytes))).get();
        } catch (const std::exception& e) {
            problem = file->place + ": " + e.what();
        }
    }
    if (inside->reported.insert(std::string(path)).second)
        world().journal.Write(Severity::Error, problem);
    for (auto& [other, font] : fonts)
        if (font)
            return font.get();
    return nullptr;
}

// Of an atlas or picture; null when there is none.
TexturePtr Assets::TextureOf(const std::string& name) {
    if (name.starts_with("pictures/"))
        return FindSprite(name)->texture;
    auto all = SpritesOf(name);
    return all.empty() ? nullptr : FindSprite(name + "/" + all[0])->texture;
}

void Assets::Bring(const TexturePtr& texture) {
    auto& in = *inside;
    if (!texture->decoding)
        return;
    in.queue.AddFirst(texture->decoding);
    std::erase(in.awaited, texture);
    in.awaited.push_back(texture);
}

void Assets::Preload(const std::vector<std::string>& names) {
    for (auto& name : std::views::reverse(names))  // each goes before those that wait: the first comes first
        if (auto texture = TextureOf(name)) {
            inside->preloaded.insert(texture);
            inside->lent.erase(texture);
            Bring(texture);
        }
}

Assets::Loan Assets::Borrow(const std::vector<std::string>& names) {
    auto& in = *inside;
    auto textures = std::make_shared<std::vector<TexturePtr>>();
    for (auto& name : names)
        if (auto texture = TextureOf(name))
            textures->push_back(texture);
    std::erase_if(in.loans, [](auto& loan) { return loan.expired(); });
    in.loans.push_back(textures);
    if (std::ranges::none_of(*textures, [](auto& texture) { return bool(texture->decoding); }))
        return textures;
    auto borrowed = in.Borrowed();
    std::erase_if(in.lent, [&](auto& texture) {
        if (borrowed.contains(texture) || !texture->place)
            return false;
        in.PutAway(*texture);
        return true;
    });
    for (auto& texture : std::views::reverse(*textures)) {
        if (texture->decoding && !in.preloaded.contains(texture))
            in.lent.insert(texture);
        Bring(texture);
    }
    return textures;
}

bool Assets::Loading(const std::vector<std::string>& names) {
    return std::ranges::any_of(names, [this](auto& name) {
        auto texture = TextureOf(name);
        return texture && texture->decoding;
    });
}

std::shared_ptr<const int> Assets::Postpone() {
    auto postponement = std::make_shared<const int>();
    inside->postponement = postponement;
    return postponement;
}
bool Assets::IsPostponed() const { return !inside->postponement.expired(); }

std::shared_ptr<const int> Assets::Cover() {
    auto cover = std::make_shared<const int>();
    inside->cover = cover;
    return cover;
}

bool Assets::LeaveOut(const TexturePtr& texture) {
    if (inside->cover.expired() || !texture->decoding)
        return false;
    if (std::ranges::find(inside->awaited, texture) == inside->awaited.end())
        Bring(texture);
    return inside->leftOut = true;
}

bool Assets::LeftOut() const { return inside->leftOut; }

TexturePtr Assets::NextDecoded() {
    inside->leftOut = false;  // a frame begins
    if (inside->framesToSettle > 0) {
        if (--inside->framesToSettle > 0)
            return nullptr;  // what the new scene still lacks comes into the room of the one before
        inside->preloadedBefore.clear();
        ReleaseUnused();
    }
    if (IsPostponed())
        return nullptr;
    auto& awaited = inside->awaited;
    std::erase_if(awaited, [](auto& texture) { return !texture->decoding; });  // it is there
    auto latestFirst = std::views::reverse(awaited);
    auto found = std::ranges::find_if(latestFirst, [](auto& texture) { return texture->decoding->Done(); });
    return found == latestFirst.end() ? nullptr : *found;
}

void Assets::ReleaseUnused() {
    // A texture is in use while anybody holds one of its sprites.
    auto& in = *inside;
    std::set<const Texture*> used;
    auto borrowed = in.Borrowed();
    for (auto* kept : {&in.preloaded, &in.preloadedBefore, &borrowed})
        for (auto& texture : *kept)
            used.insert(texture.get());
    for (auto& [name, sprite] : in.sprites)
        if (sprite.use_count() > 1 || name.starts_with("engine/"))
            used.insert(sprite->texture.get());
    std::erase_if(in.awaited, [&](auto& texture) { return !used.contains(texture.get()); });
    std::erase_if(in.lent, [&](auto& texture) { return !used.contains(texture.get()); });
    std::set<std::string, std::less<>> gone;
    std::erase_if(in.sprites, [&](auto& s) {
        if (used.contains(s.second->texture.get()))
            return false;
        gone.insert(s.second->texture->name);
        return true;
    });
    for (auto& name : gone)
        in.atlases.erase(name);
}

std::vector<TexturePtr> Assets::Textures() const {
    std::set<TexturePtr> found;
    for (auto& [name, sprite] : inside->sprites)
        found.insert(sprite->texture);
    return {found.begin(), found.end()};
}

void Assets::ReleaseSoon() {
    DoAfterDelay(2, [this] {
        inside->preloadedBefore.clear();
        ReleaseUnused();
    });
}

void Assets::NextScene() {
    inside->preloadedBefore = std::exchange(inside->preloaded, {});
    inside->framesToSettle = inside->cover.expired() ? 0 : 3;
}

void AssetsModule(World& world) {
    auto& assets = world.AddService(std::make_unique<Assets>());
    world.scenes.onSceneLoaded.Add(&assets, [&assets](const std::string&) {
        assets.NextScene();
        assets.ReleaseSoon();
    });
    if (world.assetFolder.empty())
        return;
    assets.Mount(FolderSource(world.assetFolder + "/resources"));
    assets.Mount(FolderSource(world.assetFolder));
}

}
