#pragma once
#include "engine/assets/Decoding.h"
#include "engine/assets/Sprite.h"
#include <GLES3/gl3.h>

namespace Engine {

// Where a texture lies in video memory. Its end gives the place back.
struct TexturePlace {
    std::shared_ptr<const GLuint> array;  // shared pages move to a larger one as they grow
    int layer = 0;
    float x = 0, y = 0;  // of the texture's top left on its page
    float pageWidth = 1, pageHeight = 1;
    bool upsideDown = false;  // drawn into: its rows go upwards
    std::function<void()> release;
    ~TexturePlace() {
        if (release)
            release();
    }
};

// Video memory for pictures: layers of one texture array, each shared by several, so that whatever lies on them can be
// drawn in one call. Large pictures have a texture of their own.
class Pages {
public:
    static constexpr int side = Decoding::pageSize;
    Pages();
    ~Pages();

    // Uploads once; waits for the decoder when it must.
    const TexturePlace& PlaceOf(Texture& texture);
    // Room on a shared page, on whole pixels of the smallest level; filled piece by piece with Upload.
    std::shared_ptr<TexturePlace> Reserve(int width, int height);
    void Upload(const TexturePlace& place, int x, int y, const Picture& picture, int level);
    // Video memory without a picture yet, for drawing into.
    std::shared_ptr<TexturePlace> Own(int width, int height, int levels);

    const TexturePlace& White();  // a spot of plain white: its middle is at (4, 4)
    int uploads = 0;

private:
    struct Area {
        int layer, x, y, width, height;
    };
    struct Shared {
        std::shared_ptr<GLuint> array;
        int layers = 0;
        std::vector<Area> used;
    };
    void Grow();
    std::shared_ptr<Shared> shared;  // places that live on after this find nothing to give back
    std::shared_ptr<TexturePlace> white;
};

}
