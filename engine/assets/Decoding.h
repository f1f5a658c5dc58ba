#pragma once
#include "engine/assets/Picture.h"
#include <atomic>
#include <condition_variable>
#include <deque>
#include <functional>
#include <memory>
#include <mutex>
#include <thread>

namespace Engine {

// A texture's pixels on their way from a file to video memory: multiplied by their alpha, surrounded by a repeated
// edge (so that neighbours on a page never shine in), and in two sizes.
struct Decoding {
    static constexpr int border = 2, pageSize = 2048, levelCount = 2;
    // Of an atlas's strips, but for those of wider sprites. Narrow ones fill pages well in whatever order they come.
    static constexpr int stripWidth = 384;
    std::function<Picture()> load;  // run on a worker; throws
    std::string source;             // for messages
    // An atlas's sprites, as they lie in its file. What can be seen of them is laid anew into strips, so that atlases
    // of any shape fill pages without gaps. None: a picture in one piece.
    struct Piece {
        int x, y, width, height;
        // After Run: how much of each side is clear and was left out, and where the whole sprite's top left would lie.
        int left = 0, top = 0, right = 0, bottom = 0;
        int strip = 0, stripX = 0, stripY = 0;
        int SeenWidth() const { return width - left - right; }
        int SeenHeight() const { return height - top - bottom; }
        auto operator<=>(const Piece&) const = default;
    };
    std::vector<Piece> pieces;
    bool whole = false;  // clear sides of its sprites are kept: meshes need them
    void Add(const struct Sprite& sprite);

    void Run();  // at most once; others wait until it is done
    bool Done() const { return done; }

    // Valid after Run.
    std::vector<Picture> levels;               // of the picture in one piece
    std::vector<std::vector<Picture>> strips;  // of an atlas, each with its levels
    bool alone = false;  // a large opaque picture: it covers a window, so it has one level and no border
    // The largest of those have 5, 6 and 5 bits a pixel. What is lost goes on to the pixels around, so that nobody sees
    // it; in smaller pictures, which are stretched, one would.
    std::vector<std::uint16_t> packed;
    float scale = 1;  // of the levels to the file: a picture larger than any phone takes is shrunk to a page
    int borderX = 0, borderY = 0;  // 0 on a side that fills a page
    bool hasAlpha = true;
    std::string error;  // not empty: levels hold the placeholder
private:
    void CutIntoStrips(const Picture& picture);
    std::mutex mutex;
    std::atomic<bool> done = false;
};

// Threads that decode in the order of asking, but for what is urgent. They get values only, never anything of a world.
class DecodingQueue {
public:
    ~DecodingQueue();
    void Add(std::shared_ptr<Decoding> decoding) { Add(std::move(decoding), false); }
    void AddFirst(std::shared_ptr<Decoding> decoding) { Add(std::move(decoding), true); }

private:
    void Add(std::shared_ptr<Decoding> decoding, bool first);
    void Work();
    std::mutex mutex;
    std::condition_variable changed;
    std::deque<std::shared_ptr<Decoding>> waiting;
    bool ending = false;
    std::vector<std::thread> threads;
};

std::shared_ptr<struct Sprite> SpriteOf(Picture picture, std::string name);  // of a picture that was made, not loaded
Picture PlaceholderPicture(int width, int height);                           // a friendly plate with a question mark

}
