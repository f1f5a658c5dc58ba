#pragma once
#include "engine/assets/Decoding.h"
#include "engine/assets/Sprite.h"
#include <GLES3/gl3.h>

namespace Engine {

// Where a texture lies in video memory. Its end gives the place back.
struct TexturePlace {
    std::shared_ptr<const GLuint> array;  // equal for all that lies on shared pages: they are drawn together
    int layer = 0;                        // of the array, or among all shared pages
    float x = 0, y = 0;                   // of the texture's top left on its page
    float pageWidth = 1, pageHeight = 1;
    bool upsideDown = false;  // drawn into: its rows go upwards
    // An atlas lies in strips: each sprite, by its place in the file, has its own.
    struct Piece {
        int fileX, fileY;
        const TexturePlace* strip;
        float x, y;             // of the whole sprite's top left
        Vec4 seen{0, 0, 1, 1};  // left, bottom, right and top of what lies there, as parts of the sprite
        bool operator<(const Piece& o) const { return std::tie(fileX, fileY) < std::tie(o.fileX, o.fileY); }
    };
    std::vector<Piece> pieces;
    std::vector<std::shared_ptr<TexturePlace>> strips = {};
    const Piece* FindPiece(float fileX, float fileY) const;
    std::size_t bytes = 0;  // that it takes itself
    std::function<void()> release = {};
    ~TexturePlace() {
        if (release)
            release();
    }
};

// Video memory for pictures. Most lie on shared pages, so that they can be drawn in one call; large ones have a texture
// of their own. Pages come in books of a few, each an array of its own: another book needs no copy of those before, and
// goes when it is empty.
class Pages {
public:
    static constexpr int side = Decoding::pageSize;
    struct Book {
        int firstPage, pages;
        GLuint array = 0;  // 0: nothing lies in it
    };
    static constexpr int bookCount = 8;
    Pages();
    ~Pages();

    // Uploads once; waits for the decoder when it must.
    const TexturePlace& PlaceOf(Texture& texture);
    // A step towards that, short enough for any frame.
    void Bring(Texture& texture);
    // Room on a shared page, on whole pixels of the smallest level; filled piece by piece with Upload. Once all books
    // are full it is a texture of its own.
    std::shared_ptr<TexturePlace> Reserve(int width, int height);
    void Upload(const TexturePlace& place, int x, int y, const Picture& picture, int level);
    // Video memory without a picture yet, for drawing into.
    std::shared_ptr<TexturePlace> Own(int width, int height, int levels, GLenum format = GL_RGBA8);
    // After something was given back: moves what is left together and frees books. Between two frames only.
    void Tidy();

    const TexturePlace& White();  // a spot of plain white: its middle is at (4, 4)
    const std::array<Book, bookCount>& Books() const { return shared->books; }
    // The largest one, the first of the list. It opens by itself when there is more than a first picture needs.
    void OpenMainBook() { Open(shared->books[0]); }
    static int BookOf(int page) { return page < 5 ? 0 : page - 4; }
    static int HeightOf(int page) { return page < 5 ? side : page < 8 ? side / 4 : side / 2; }
    const GLuint* SharedArray() const { return shared->mark.get(); }    // TexturePlace::array of all shared places
    std::size_t Bytes() const { return shared->bytes; }                 // of video memory, all levels of all textures
    std::vector<std::pair<std::size_t, std::string>> Describe() const;  // open books and how full they are
    int uploads = 0;

private:
    struct Area {
        int id, layer, x, y, width, height;
        std::weak_ptr<TexturePlace> place;
    };
    struct Shared {
        std::shared_ptr<GLuint> mark = std::make_shared<GLuint>(0);  // what shared places name as their array
        // Five pages are enough for a scene and most windows. A driver may take long to clear them: the first picture,
        // a logo, comes before, in a low page. What other windows need besides comes in the middle of the game, in low
        // pages, too. All heights are powers of two: with others, drivers prepare their programs anew.
        std::array<Book, bookCount> books{{{0, 5}, {5, 1}, {6, 1}, {7, 1}, {8, 1}, {9, 1}, {10, 1}, {11, 1}}};
        std::vector<Area> used;
        std::size_t bytes = 0;
        int lastId = 0;
        bool untidy = false;
    };
    static bool FindRoom(const std::vector<Area>& used, int layer, Area& area);
    void BringWhole(Texture& texture);
    void Open(Book& book);
    void Close(Book& book);
    void Move(const Area& from, const Area& to);
    std::shared_ptr<Shared> shared;  // places that live on after this find nothing to give back
    std::shared_ptr<TexturePlace> white;
};

}
