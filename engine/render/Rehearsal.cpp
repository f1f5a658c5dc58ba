#include "engine/render/Batcher.h"

namespace Engine {

// A driver makes a program ready when it first draws with it, and anew for other blending, kinds of textures and frame
// buffers: without a graphics card each takes as long as one to five frames. So all that the game needs is drawn with
// once as it starts. What is missing here works, too, but shows late for the first time.
bool Batcher::Rehearse(std::size_t way) {
    using enum Blending;
    enum Source { OneBook, TwoBooks, Picture, WidePicture };
    struct Way {
        Kind kind;
        Source source;
        Blending blending;
        bool small;
    };
    static constexpr Way ways[] = {
        {Plain, OneBook, Over, false},
        {Plain, OneBook, Over, true},
        {Plain, TwoBooks, Over, false},
        {Plain, TwoBooks, Over, true},
        {Plain, OneBook, Multiply, false},  // darkness behind a window
        {Plain, Picture, Over, false},      // the blurred scene
        {Plain, Picture, None, false},      // the loading screen's background
        {Plain, WidePicture, None, false},  // a scene's, as wide as a page
        {Rich, OneBook, Over, false},
        {Rich, OneBook, Over, true},
        {Rich, TwoBooks, Over, false},
        {Rich, TwoBooks, Over, true},
    };
    if (way >= std::size(ways))
        return false;
    pages.OpenMainBook();
    auto& [kind, source, blending, small] = ways[way];
    // As Pages keeps them. Drivers tell sides that are powers of two from others.
    auto own = pages.Own(source == WidePicture ? 4 : 3, 3, 1, source == WidePicture ? GL_RGB565 : GL_RGBA8);
    Begin(1, 1);
    View(Mat4(1), {1, 0, 0}, {0, 1, 0});
    Batch batch;
    batch.state.array = own->array.get();
    batch.state.blending = blending;
    batch.rich = kind == Rich;
    batch.books = source == OneBook ? 1 : source == TwoBooks ? 3 : 0;
    batch.small = small;
    batch.count = 3;
    batches.push_back(batch);
    vertices.resize(3);  // all in one spot: nothing shows
    indices = {0, 1, 2};
    FrameStatistics unseen;
    Finish(unseen);
    return true;
}

}
