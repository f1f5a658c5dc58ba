#pragma once
#include "engine/assets/Assets.h"
#include "engine/render/Renderer.h"
#include "farm/figures/FigureSettings.h"
#include "farm/figures/Pose.h"
#include "framework/core/Reference.h"

namespace Bramblewick::Farm {

class FigureWear;

// An animal, a building or a tree: a picture of jointed parts, drawn as one. It stands upright in its object's plane
// with its foot at the origin, so the object wants a LookAtCamera, and a scale of -1 across turns it round.
//     {"name":"Cow", "LookAtCamera":{}, "Figure":{"figure":"cow_grown", "look":"Cow_Black"}}
class Figure : public Engine::Renderer {
public:
    std::string figure;  // of FigureSettings: "cow_grown", "barn_0", "fir"
    std::string look;    // the coat of an animal that comes in several: its AnimalType
    Pose pose;
    Engine::Color color;

    void Show(std::string newFigure, std::string newLook = {});
    void SetLook(std::string newLook) { Show(figure, std::move(newLook)); }
    // Finer pictures for a close-up, as soon as they are there and can be seen, until it is switched off.
    void SetClose(bool close);

    // On the object's plane, where the pose has it now. An unknown slot: the origin.
    Engine::Vec3 SlotPosition(const std::string& slot) const;
    float Height() const { return height; }  // standing; in units
    Engine::Rect OnScreen() const;           // where the main camera shows it, in pixels

    void Draw(Engine::Painter& painter) override;
    Engine::Bounds LocalBounds() const override;
    float Reach() const override;
    COMPONENT(Figure, Engine::Renderer)
    REFLECT(figure, look, pose, color)
protected:
    void OnAwake() override { Build(); }

private:
    friend class FigureWear;
    friend class FigureShadow;
    // A turn, a stretch and a move on the plane.
    struct Placement {
        Engine::Vec2 x{1, 0}, y{0, 1}, at{0, 0};
        Engine::Vec2 operator()(Engine::Vec2 p) const { return at + x * p.x + y * p.y; }
        Placement operator*(const Placement& inner) const;
        Engine::Mat4 Matrix() const;
    };
    enum class Joint : std::uint8_t;
    struct Layer {
        Engine::SpritePtr sprite;
        Engine::Color color;
        float size;
    };
    struct Part {
        Joint joint;
        int parent;  // -1: the ground
        Engine::Vec2 at;
        std::vector<Layer> layers;
        const FigureSettings::Part* source;
    };
    void Build();
    void Measure();
    Engine::Routine Sharpen();
    void AddLayers(Part& part, const std::string& atlas, const FigureSettings::Colors& colors) const;
    int IndexOf(std::string_view part) const;
    bool IsSeen(Joint joint) const;
    Placement Ground() const;
    Placement Place(int part) const;
    Placement Place(const FigureSettings::Slot& slot) const {
        return Place(IndexOf(slot.part)) * Placement{.at = slot.at};
    }
    void DrawParts(
        Engine::Painter& painter, const Engine::Mat4& world, Engine::Paint paint, bool dressed = false) const;
    void DrawWorn(Engine::Painter& painter, const Engine::Mat4& world, std::string_view under) const;

    Dependency<FigureSettings> settings{this};
    const FigureSettings::Figure* source = nullptr;
    std::vector<Part> parts;
    std::vector<FigureWear*> worn;
    Engine::Bounds bounds;
    float height = 1, belly = 0;  // belly: how high the trunk begins
    bool hasSadMouth = false, isClose = false;
    Engine::Assets::Loan closePictures;
};

// The soft shadow of the figure on the same object. It lies on the ground to the right, whichever way the figure looks,
// and below everything that stands.
class FigureShadow : public Engine::Renderer {
public:
    Engine::Color color{0.09f, 0.3f, 0.1f, 0.62f};
    Engine::Vec2 size{1.3f, 0.44f};  // in widths of the figure
    float aside = 0.1f;
    Engine::Vec2 scale{1, 1};  // of the size, by who wears it
    FigureShadow() { order = -1; }
    void Draw(Engine::Painter& painter) override;
    float Reach() const override { return figure->Reach() * std::max(size.x, 1.0f); }
    COMPONENT(FigureShadow, Engine::Renderer)
    REFLECT(color, size, aside)
private:
    Engine::Self<Figure> figure{this};
};

// A hat, a scarf: drawn by the figure above it, in its place among the parts. It may be switched on and off and has the
// colours, light and materials of any renderer.
class FigureWear : public Engine::Renderer {
public:
    std::string thing;                       // of FigureSettings::wear: "bow"
    void Draw(Engine::Painter&) override {}  // by its figure
    float Reach() const override { return 0; }
    COMPONENT(FigureWear, Engine::Renderer)
    REFLECT(thing)
protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    friend class Figure;
    void DrawAt(Engine::Painter& painter, const std::string& atlas, float size);
    Engine::Parent<Figure> figure{this};
};

}
