#pragma once
#include "engine/assets/Sprite.h"
#include "engine/scene/World.h"
#include <optional>

namespace Engine {

class Font;

// Where files come from: a folder, an opened content bundle. Paths are relative: "atlases/board.json". Threads that
// decode pictures read, too.
struct AssetSource {
    virtual ~AssetSource() = default;
    // The bytes, or only so many of them, with which large files are cheap; nothing when absent.
    virtual std::optional<std::string> Read(std::string_view path, std::size_t most = std::string::npos) = 0;
    virtual bool Has(std::string_view path) = 0;
    virtual std::string Describe() const = 0;        // for messages: the folder, the bundle
    virtual bool IsBuiltIn() const { return true; }  // it came with the program and is always there
};
std::unique_ptr<AssetSource> FolderSource(std::string folder);

// Textures, sprites, fonts and texts by name, searched in the order of the sources:
//   atlases/NAME.png + NAME.json    sprites "NAME/sprite"; "whole": true keeps their clear sides, which meshes need
//                                   "pixelsPerUnit" at a sprite: it is drawn finer or coarser than the rest
//   pictures/NAME.png or .jpg       sprite "pictures/NAME", the whole picture
//   fonts/NAME.ttf                  font "NAME"
// What is absent or broken gives one line that names the file, and a placeholder that can be seen.
class Assets : public Service {
public:
    Assets();
    ~Assets();

    void Mount(std::unique_ptr<AssetSource> source);  // searched after those that are there

    SpritePtr FindSprite(std::string_view name);                 // never null
    bool HasSprite(std::string_view name);                       // without a message
    std::vector<std::string> SpritesOf(std::string_view atlas);  // in the atlas's order
    std::optional<std::string> ReadText(std::string_view path);  // "effects/crash.json"; silent when absent
    std::optional<std::string> ReadBuiltIn(std::string_view path);
    bool Has(std::string_view path);
    Font* FindFont(std::string_view name);  // the first font of all when absent; null when there is none

    // Decodes ahead and brings into video memory, in small steps, so that nothing waits when it is first drawn: names
    // of atlases ("board") or pictures. They stay until the next scene has settled, used or not. The latest to ask are
    // served first.
    void Preload(const std::vector<std::string>& names);
    // The same for as long as the answer is kept, such as a window's time. After that, what was loaded for it alone
    // stays at hand until somebody else borrows pictures that aren't there: then it makes room for them.
    using Loan = std::shared_ptr<const std::vector<TexturePtr>>;
    Loan Borrow(const std::vector<std::string>& names);
    bool Loading(const std::vector<std::string>& names);  // one of these couldn't be drawn at once yet
    // For the renderer: what was preloaded, is decoded and should come into video memory next; or null.
    TexturePtr NextDecoded();
    // As long as the answer is kept, none does: something moves that nothing should hold up, such as a first logo. A
    // driver may take long for the memory of the first pictures.
    std::shared_ptr<const int> Postpone();
    bool IsPostponed() const;
    // As long as the answer is kept, something opaque covers the window, such as a loading screen. Below it no frame
    // waits for pictures: what isn't in video memory yet is left out, and comes in small steps.
    std::shared_ptr<const int> Cover();
    bool LeaveOut(const TexturePtr& texture);  // for the renderer, about one that isn't there
    bool LeftOut() const;                      // something, in the latest frame
    // Without a picture nothing is ever decoded; the renderer switches this on.
    bool decodeWhenFound = false;
    // Forgets textures that nothing refers to any more. AssetsModule has it called soon after each scene load.
    void ReleaseUnused();
    void ReleaseSoon();                        // the same once what comes now holds what it shows
    std::vector<TexturePtr> Textures() const;  // all that were found, each once
    void NextScene();                          // what was preloaded is kept only until ReleaseSoon does its work

private:
    void Bring(const TexturePtr& texture);
    TexturePtr TextureOf(const std::string& name);
    struct Inside;
    std::unique_ptr<Inside> inside;
};

// Adds the service with the built-in content: world.assetFolder and world.assetFolder/resources.
void AssetsModule(World& world);

}
