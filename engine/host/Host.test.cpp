#include "engine/host/Host.h"
#include "engine/host/FolderLock.h"
#include <cstring>
#include <GLES3/gl3.h>
#include <gtest/gtest.h>
#include <SDL.h>

using namespace Engine;

namespace {

// Draws a picture whose four quarters differ, and writes down what it hears.
struct Recorder : IApplication {
    std::vector<std::string> heard;
    std::vector<double> steps;
    std::function<void(int frame)> onFrame;  // counted from 1
    int width = 0, height = 0;
    bool finished = false;

    void Say(std::string text) { heard.push_back(std::move(text)); }
    static std::string At(Vec2 p) { return std::to_string(int(p.x)) + "," + std::to_string(int(p.y)); }

    void Frame(double seconds) override {
        steps.push_back(seconds);
        if (onFrame)
            onFrame(int(steps.size()));
    }
    bool Finished() const override { return finished; }
    void Resized(int w, int h, float) override {
        width = w;
        height = h;
        Say("size " + std::to_string(w) + "x" + std::to_string(h));
    }
    void Visible(bool shown) override { Say(shown ? "shown" : "hidden"); }
    void Pointer(int id, PointerPhase phase, Vec2 p, int button) override {
        Say("pointer " + std::to_string(id) + " " + "dmuc"[int(phase)] + " " + At(p) + " " + std::to_string(button));
    }
    void Wheel(Vec2, Vec2 amount) override { Say("wheel " + At(amount)); }
    void Key(int code, bool down) override { Say("key " + std::to_string(code) + (down ? " down" : " up")); }
    void Text(const std::string& text) override { Say("text " + text); }
    void Focus(bool gained) override { Say(gained ? "focus" : "no focus"); }
    void Pause(bool paused) override { Say(paused ? "pause" : "resume"); }
    void Quit() override { Say("quit"); }
};

void Fill(int x, int y, int width, int height, float r, float g, float b) {
    glEnable(GL_SCISSOR_TEST);
    glScissor(x, y, width, height);
    glClearColor(r, g, b, 0.5f);
    glClear(GL_COLOR_BUFFER_BIT);
    glDisable(GL_SCISSOR_TEST);
}

std::vector<int> Pixel(const Picture& picture, int x, int y) { return {picture.At(x, y), picture.At(x, y) + 4}; }

Options Unseen(int frames) {
    Options options;
    options.frames = frames;
    options.width = 64;
    options.height = 48;
    return options;
}

std::unique_ptr<Window> UnseenWindow() {
    return std::make_unique<Window>(Window::Settings{.title = "Test", .width = 64, .height = 48, .offscreen = true});
}

void Push(SDL_Event event) { SDL_PushEvent(&event); }

void PushWindow(Uint8 what) {
    SDL_Event event{};
    event.type = SDL_WINDOWEVENT;
    event.window.event = what;
    Push(event);
}

}

TEST(Window, ReadsBackWhatWasDrawnRightSideUp) {
    auto window = UnseenWindow();
    Fill(0, 0, 64, 48, 1, 0, 0);
    Fill(32, 24, 32, 24, 0, 1, 0);  // top right
    Fill(0, 0, 32, 24, 0, 0, 1);    // bottom left
    const Picture picture = window->Read();
    ASSERT_EQ(picture.width, 64);
    ASSERT_EQ(picture.height, 48);
    EXPECT_EQ(Pixel(picture, 0, 0), (std::vector{255, 0, 0, 255}));
    EXPECT_EQ(Pixel(picture, 63, 0), (std::vector{0, 255, 0, 255}));
    EXPECT_EQ(Pixel(picture, 0, 47), (std::vector{0, 0, 255, 255}));
    EXPECT_EQ(Pixel(picture, 32, 24), (std::vector{255, 0, 0, 255}));
}

TEST(Window, DrawsToAllOfItAfterAResize) {
    auto window = UnseenWindow();
    window->Resize(200, 100);
    ASSERT_EQ(window->Width(), 200);
    ASSERT_EQ(window->Height(), 100);
    glViewport(0, 0, 200, 100);
    Fill(150, 60, 50, 40, 0, 1, 0);
    EXPECT_EQ(Pixel(window->Read(), 199, 0), (std::vector{0, 255, 0, 255}));
}

TEST(Window, HasDepthAndStencil) {
    auto window = UnseenWindow();
    int depth = 0, stencil = 0;
    glGetIntegerv(GL_DEPTH_BITS, &depth);
    glGetIntegerv(GL_STENCIL_BITS, &stencil);
    EXPECT_GE(depth, 16);
    EXPECT_GE(stencil, 8);
}

TEST(Host, StepsFixedFramesThenSaysGoodbye) {
    Options options = Unseen(3);
    options.headless = true;
    Host host(options, "Test");
    EXPECT_EQ(host.GetWindow(), nullptr);
    Recorder application;
    EXPECT_EQ(host.Run(application), 0);
    EXPECT_EQ(application.steps, std::vector(3, 1 / 60.0));
    EXPECT_EQ(application.heard, (std::vector<std::string>{"size 64x48", "no focus", "pause", "quit"}));
}

TEST(Host, KeepsTheLastFrameAsAPicture) {
    Options options = Unseen(2);
    options.headless = true;
    options.screenshot = testing::TempDir() + "host-test.png";
    Host host(options, "Test");
    Recorder application;
    application.onFrame = [](int frame) { Fill(0, 0, 64, 48, 0, frame == 2, 1); };
    ASSERT_EQ(host.Run(application), 0);
    const Picture picture = Picture::Load(options.screenshot);
    std::remove(options.screenshot.c_str());
    ASSERT_EQ(picture.width, 64);
    EXPECT_EQ(Pixel(picture, 5, 5), (std::vector{0, 255, 255, 255}));
}

TEST(Host, SaysWhenThePictureCannotBeWritten) {
    Options options = Unseen(1);
    options.headless = true;
    options.screenshot = testing::TempDir() + "no such folder/host-test.png";
    Host host(options, "Test");
    Recorder application;
    EXPECT_EQ(host.Run(application), 1);
    EXPECT_EQ(application.heard.back(), "quit");
}

TEST(Host, PassesOnWhatTheSystemReports) {
    Options options = Unseen(2);
    options.headless = true;
    options.screenshot = testing::TempDir() + "host-test-input.png";  // so that there is a window
    Host host(options, "Test");
    SDL_FlushEvents(SDL_FIRSTEVENT, SDL_LASTEVENT);
    Recorder application;
    application.onFrame = [&](int frame) {
        if (frame != 1)
            return;
        application.heard.clear();
        SDL_Event event{};
        event.type = SDL_MOUSEBUTTONDOWN;
        event.button.button = SDL_BUTTON_RIGHT;
        event.button.x = 10;
        event.button.y = 8;
        Push(event);
        for (int finger : {77, 0}) {  // a finger's number may be anything
            event = {};
            event.type = SDL_FINGERDOWN;
            event.tfinger.fingerId = finger;
            event.tfinger.x = 0.5f;
            event.tfinger.y = 0.25f;
            Push(event);
        }
        event.type = SDL_FINGERUP;
        event.tfinger.fingerId = 77;
        Push(event);
        event.type = SDL_FINGERDOWN;
        event.tfinger.fingerId = 78;  // takes the free place
        Push(event);
        event = {};
        event.type = SDL_KEYDOWN;
        event.key.keysym.sym = SDLK_AC_BACK;
        Push(event);
        event.key.repeat = 1;  // held
        Push(event);
        event.key.keysym.sym = SDLK_BACKSPACE;
        Push(event);
        event = {};
        event.type = SDL_TEXTINPUT;
        std::strcpy(event.text.text, "é");
        Push(event);
        PushWindow(SDL_WINDOWEVENT_FOCUS_LOST);
        PushWindow(SDL_WINDOWEVENT_MINIMIZED);
        PushWindow(SDL_WINDOWEVENT_RESTORED);
        PushWindow(SDL_WINDOWEVENT_FOCUS_GAINED);
    };
    host.Run(application);
    std::remove(options.screenshot.c_str());
    EXPECT_EQ(application.heard,
        (std::vector<std::string>{"pointer 0 d 10,40 1", "pointer 0 d 32,36 0", "pointer 1 d 32,36 0",
            "pointer 0 u 32,36 0", "pointer 0 d 32,36 0", "key 27 down", "key 8 down", "text é", "no focus", "pause",
            "hidden", "shown", "resume", "focus", "no focus", "pause", "quit"}));
}

TEST(Host, TellsOfAResize) {
    Options options = Unseen(2);
    options.headless = true;
    options.screenshot = testing::TempDir() + "host-test-size.png";
    Host host(options, "Test");
    Recorder application;
    application.onFrame = [&](int frame) {
        if (frame == 1)
            host.GetWindow()->Resize(30, 90);
    };
    host.Run(application);
    EXPECT_EQ(Picture::Load(options.screenshot).height, 90);
    std::remove(options.screenshot.c_str());
    EXPECT_EQ(application.width, 30);
    EXPECT_EQ(application.height, 90);
}

TEST(Host, EndsWhenItsWindowIsClosedOrTheApplicationHasFinished) {
    for (bool closed : {true, false}) {
        Options options = Unseen(100);
        options.headless = true;
        Host host(options, "Test");
        Recorder application;
        application.onFrame = [&](int frame) {
            if (frame != 3)
                return;
            if (closed)
                Push({.type = SDL_QUIT});
            else
                application.finished = true;
        };
        host.Run(application);
        EXPECT_EQ(application.steps.size(), closed ? 4u : 3u);
        EXPECT_EQ(application.heard.back(), "quit");
    }
}

TEST(FolderLock, KeepsOthersOutUntilItGoes) {
    using enum FolderLock::Use;
    auto folder = testing::TempDir();
    {
        FolderLock game(folder, Alone);
        EXPECT_TRUE(game.IsFree());
        EXPECT_FALSE(FolderLock(folder, Alone).IsFree());
        EXPECT_FALSE(FolderLock(folder, Together).IsFree());
    }
    FolderLock run(folder, Together);
    EXPECT_TRUE(FolderLock(folder, Together).IsFree());
    EXPECT_FALSE(FolderLock(folder, Alone).IsFree());
    EXPECT_TRUE(FolderLock("/no such folder", Alone).IsFree());  // the save will say what is wrong
}
