/*
 * Lays Dear ImGui windows over the world: the console and whatever listeners of onGui add.
 * DeveloperTouch gathers pointer, wheel, text and keys in the gui's fields as they arrive; Frame,
 * called on layout, passes them to ImGui and builds the windows, and Draw, called when the screen
 * paints its top, turns the result into meshes. Begin makes the context, font and touch object in
 * the first frame that has something to show. ImGui counts y from the top and the screen from the
 * bottom, so positions are flipped on the way in and out.
 */
#include "engine/console/DeveloperGui.h"
#include "engine/assets/Assets.h"
#include "engine/assets/Decoding.h"
#include "engine/console/Console.h"
#include "engine/input/Input.h"
#include "engine/render/Painter.h"
#include "engine/render/Screen.h"
#include "engine/scene/SceneManager.h"
#include <imgui/imgui.h>
#include <imgui/imgui_internal.h>
#include <imgui/imgui_stdlib.h>

namespace Engine {

// The file's bytes have to outlive the ImGui context, because its font atlas points into them.
struct DeveloperFont {
    std::string file;
    Sprite sprite;
};

// Stands before everything else under a finger, where there is a window.
class DeveloperTouch : public Component,
                       public IRaycaster,
                       public IPointerDown,
                       public IPointerUp,
                       public IPointerClick,
                       public IDrag,
                       public IPointerEnter,
                       public IScroll,
                       public ITextInput {
public:
    COMPONENT(DeveloperTouch, Component, IRaycaster, IPointerDown, IPointerUp, IPointerClick, IDrag, IPointerEnter,
        IScroll, ITextInput)
    DeveloperGui* gui = nullptr;
    int Priority() const override { return 1000000; }
    // Reports a hit only over a window, so that touches elsewhere go on to the game.
    void Raycast(Vec2 point, std::vector<PointerHit>& hits) override {
        if (gui->Covers(point))
            hits.push_back({&object(), Vec3(point, 0), 0});
    }
    void OnPointerDown(PointerEvent& e) override {
        gui->pointer = e.position;
        // Down follows the finger; tapped remembers a press that is over before the next Frame.
        gui->down = gui->tapped = true;
    }
    void OnPointerUp(PointerEvent& e) override {
        gui->pointer = e.position;
        gui->down = false;
    }
    void OnPointerClick(PointerEvent&) override {}
    void OnPointerEnter(PointerEvent& e) override { gui->pointer = e.position; }
    void OnDrag(PointerEvent& e) override { gui->pointer = e.position; }
    void OnScroll(PointerEvent& e) override {
        gui->pointer = e.position;
        // Adds up, as several scrolls may come between two frames.
        gui->wheel += e.scroll.y;
    }
    void OnText(const std::string& utf8) override { gui->typed += utf8; }
    void OnKey(int key) override { gui->keys.push_back(key); }
    // Nothing to do: Frame compares the focus with ImGui's wish and asks for it again if needed.
    void OnFocusLost() override {}
};

DeveloperGui::DeveloperGui() = default;
DeveloperGui::~DeveloperGui() {
    // Runs before the members are destroyed, so the font's bytes are still there for the atlas.
    // There is no context if nothing was ever shown.
    if (context)
        ImGui::DestroyContext(context);
}

DeveloperGui& DeveloperGui::Of(const Object& anyone) {
    auto& world = anyone.world();
    if (auto* known = world.FindService<DeveloperGui>())
        return *known;
    auto& made = world.AddService(std::make_unique<DeveloperGui>());
    // Makes sure that the console exists and listens from now on, not just from the first frame.
    Console::Of(anyone);
    world.onLayout.Add(&made, [&made] { made.Frame(); });
    Screen::Of(world).onTop.Add(&made, [&made](Painter& painter) { made.Draw(painter); });
    return made;
}

void DeveloperGui::Begin() {
    context = ImGui::CreateContext();
    ImGui::SetCurrentContext(context);
    auto& io = ImGui::GetIO();
    // Without file names ImGui writes neither its settings nor a log to disk.
    io.IniFilename = io.LogFilename = nullptr;
    // Lets long lists keep 16-bit indices by giving each part a vertex offset, which Draw has to
    // add.
    io.BackendFlags |= ImGuiBackendFlags_RendererHasVtxOffset;
    for (auto [key, code] : {std::pair{ImGuiKey_Backspace, Input::backspaceKey}, {ImGuiKey_Enter, Input::enterKey},
             {ImGuiKey_Escape, Input::backKey}})
        io.KeyMap[key] = code;

    font = std::make_shared<DeveloperFont>();
    auto screen = Screen::Of(world()).Size();
    // 1080 by 1920 gives 1080 / 40 = 27; 1920 by 1080 gives about 15.2, raised to 16.
    float size = std::max(16.0f, std::min(screen.x, screen.y * 9 / 16) / 40);
    if (auto* assets = world().FindService<Assets>())
        font->file = assets->ReadText("fonts/Fredoka_700Bold.ttf").value_or("");
    ImFontConfig config;
    // Otherwise the atlas would free memory that belongs to the string.
    config.FontDataOwnedByAtlas = false;
    if (!font->file.empty())
        io.Fonts->AddFontFromMemoryTTF(font->file.data(), int(font->file.size()), size, &config);
    else
        io.Fonts->AddFontDefault();
    unsigned char* pixels;
    int width, height;
    io.Fonts->GetTexDataAsRGBA32(&pixels, &width, &height);
    auto texture = std::make_shared<Texture>();
    texture->name = "developer font";
    texture->width = width;
    texture->height = height;
    texture->decoding = std::make_shared<Decoding>();
    texture->decoding->load =
        [picture = Picture{width, height, false, {pixels, pixels + std::size_t(width) * std::size_t(height) * 4}}] {
            return picture;
        };
    font->sprite.texture = texture;
    font->sprite.width = float(width);
    font->sprite.height = float(height);

    ImGui::StyleColorsLight();
    auto& style = ImGui::GetStyle();
    // ImGui's default sizes suit its own font of 13 pixels.
    style.ScaleAllSizes(size / 13);
    style.WindowRounding = size / 2;
    style.FrameRounding = size / 3;
    style.ScrollbarSize = size * 1.2f;
    style.Colors[ImGuiCol_WindowBg] = {0.99f, 0.965f, 0.91f, 0.97f};
    style.Colors[ImGuiCol_TitleBg] = style.Colors[ImGuiCol_TitleBgActive] = {0.95f, 0.85f, 0.66f, 1};
    style.Colors[ImGuiCol_Button] = {0.96f, 0.76f, 0.36f, 1};
    style.Colors[ImGuiCol_ButtonHovered] = {0.98f, 0.82f, 0.5f, 1};
    style.Colors[ImGuiCol_ButtonActive] = {0.58f, 0.82f, 0.38f, 1};
    style.Colors[ImGuiCol_Text] = {0.29f, 0.17f, 0.09f, 1};

    touch = world().scenes.Create("[DEVELOPER_GUI]");
    // Begin runs once, so the touch object has to survive a change of scene.
    touch->dontDestroyOnLoad = true;
    auto* part = touch->AddComponent<DeveloperTouch>();
    // Set before Input learns of the part, since Raycast uses gui unchecked.
    part->gui = this;
    if (auto* input = world().FindService<Input>())
        input->AddRaycaster(part);
}

// Answers from the windows of the last Frame, and with no if that one drew nothing. Windows that
// take no mouse input let touches through.
bool DeveloperGui::Covers(Vec2 point) const {
    if (!context || !drawn)
        return false;
    ImVec2 at(point.x, Screen::Of(world()).Size().y - point.y);
    for (auto* window : context->Windows)
        if (window->WasActive && !window->Hidden && !(window->Flags & ImGuiWindowFlags_NoMouseInputs) &&
            window->Rect().Contains(at))
            return true;
    return false;
}

void DeveloperGui::Frame() {
    // Set again only after Render, so Draw and Covers do nothing when this frame returns early.
    drawn = false;
    auto& console = Console::Of(*this);
    if (hidden || (onGui.Empty() && !console.IsShown()))
        return;
    if (!context)
        Begin();
    // ImGui's current context is global, so each entry from outside selects this one.
    ImGui::SetCurrentContext(context);
    auto& io = ImGui::GetIO();
    auto size = Screen::Of(world()).Size();
    io.DisplaySize = {size.x, size.y};
    // ImGui needs a time step above zero, even when no time has passed.
    io.DeltaTime = std::max(1e-4f, world().scheduler.RealDeltaTime());
    io.MousePos = {pointer.x, size.y - pointer.y};
    // Tapped is read only once down is false, so the button is released one frame after the
    // finger.
    io.MouseDown[0] = down || std::exchange(tapped, false);  // a short tap lasts one frame
    io.MouseWheel = std::exchange(wheel, 0.0f);
    io.AddInputCharactersUTF8(std::exchange(typed, {}).c_str());
    // A key counts as held for just the frame after it came; codes outside the array are dropped.
    std::fill(std::begin(io.KeysDown), std::end(io.KeysDown), false);
    for (int key : std::exchange(keys, {}))
        if (key >= 0 && key < int(std::size(io.KeysDown)))
            io.KeysDown[key] = true;

    ImGui::NewFrame();
    if (console.IsShown())
        DrawConsole();
    // Listeners may add windows here, between NewFrame and Render.
    Raise(world(), "onGui", onGui);
    ImGui::Render();
    drawn = true;
    if (auto* input = world().FindService<Input>(); input && touch) {
        auto* part = touch->GetComponent<DeveloperTouch>();
        // Acts only on a difference. If ImGui wants no text, a focus held by someone else stays.
        if (io.WantTextInput != (input->TextFocus() == part))
            input->SetTextFocus(io.WantTextInput ? part : nullptr);
    }
}

void DeveloperGui::DrawConsole() {
    auto& console = Console::Of(*this);
    auto size = ImGui::GetIO().DisplaySize;
    // Applies when the window appears, so it can be moved and resized while open.
    ImGui::SetNextWindowPos({0, 0}, ImGuiCond_Appearing);
    ImGui::SetNextWindowSize({size.x, size.y * 0.6f}, ImGuiCond_Appearing);
    bool open = true;
    if (ImGui::Begin("Console", &open, ImGuiWindowFlags_NoCollapse)) {
        // The negative height leaves room for the command line below.
        ImGui::BeginChild("lines", {0, -ImGui::GetFrameHeightWithSpacing() * 1.2f});
        // Indexed by severity, so the order must match it; errors and exceptions look alike.
        static const ImVec4 colors[] = {
            {0.29f, 0.17f, 0.09f, 1}, {0.7f, 0.42f, 0, 1}, {0.7f, 0.15f, 0.12f, 1}, {0.7f, 0.15f, 0.12f, 1}};
        for (auto& line : console.Lines()) {
            ImGui::PushStyleColor(ImGuiCol_Text, colors[int(line.severity)]);
            // Through a format, so that percent signs in a message are printed as they are.
            ImGui::TextWrapped("%s", line.text.c_str());
            ImGui::PopStyleColor();
        }
        // Jumps to the end only when the number of lines has changed, so one can scroll up and
        // read in between.
        if (std::exchange(seenLines, console.Lines().size()) != console.Lines().size())
            ImGui::SetScrollHereY(1);
        ImGui::EndChild();
        ImGui::SetNextItemWidth(-1);
        if (ImGui::InputTextWithHint("##command", "Help", &command, ImGuiInputTextFlags_EnterReturnsTrue)) {
            // Empties the field before the command runs.
            console.Run(std::exchange(command, {}));
            // Enter takes the focus from the field; -1 gives it back to the item just made.
            ImGui::SetKeyboardFocusHere(-1);
        }
    }
    // ImGui wants End after every Begin, even one that returned false.
    ImGui::End();
    // MayClose can refuse, and then the window is back in the next frame.
    if (!open)
        console.Hide();
}

void DeveloperGui::Draw(Painter& painter) {
    if (!drawn)
        return;
    ImGui::SetCurrentContext(context);
    auto* data = ImGui::GetDrawData();
    float height = data->DisplaySize.y;
    painter.SetTransform(Mat4(1));
    std::vector<MeshVertex> vertices;
    std::vector<std::uint16_t> triangles;
    for (int n = 0; n < data->CmdListsCount; ++n) {
        auto* list = data->CmdLists[n];
        for (auto& part : list->CmdBuffer) {
            // An empty part has no smallest or largest index to read below.
            if (part.UserCallback || !part.ElemCount)
                continue;
            auto* first = list->IdxBuffer.Data + part.IdxOffset;
            // Copies just the stretch of vertices this part uses and counts indices from its
            // start: 100 to 103 become 0 to 3.
            auto [low, high] = std::minmax_element(first, first + part.ElemCount);
            vertices.clear();
            triangles.clear();
            for (int i = *low; i <= *high; ++i) {
                auto& v = list->VtxBuffer[int(part.VtxOffset) + i];
                ImVec4 c = ImGui::ColorConvertU32ToFloat4(v.col);
                vertices.push_back({{v.pos.x, height - v.pos.y, 0}, {v.uv.x, 1 - v.uv.y}, {c.x, c.y, c.z, c.w}});
            }
            for (unsigned i = 0; i < part.ElemCount; ++i)
                triangles.push_back(std::uint16_t(first[i] - *low));
            auto clip = part.ClipRect;
            // ImGui gives left, top, right, bottom; PushClip gets left, bottom, width, height. At
            // height 1000, 10, 20, 110, 220 becomes 10, 780, 100, 200.
            painter.PushClip({clip.x, height - clip.w, clip.z - clip.x, clip.w - clip.y});
            painter.Mesh(&font->sprite, vertices.data(), vertices.size(), triangles.data(), triangles.size());
            painter.PopClip();
        }
    }
}

}
