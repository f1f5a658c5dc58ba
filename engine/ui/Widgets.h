#pragma once
#include "engine/ui/Canvas.h"

namespace Engine {

enum class ImageType : std::uint8_t { Simple, Sliced, Tiled, Filled };
ENUM(ImageType, Simple, Sliced, Tiled, Filled)

class Image : public Graphic, public IArranger {
public:
    SpriteRef sprite;  // none: a plain rectangle
    ImageType type = ImageType::Simple;
    float sliceScale = 1;
    FillMethod fillMethod = FillMethod::Horizontal;
    float fillAmount = 1;
    bool fillReversed = false;
    bool preserveAspect = false;  // as large as fits
    bool cover = false;           // as large as needed to cover: backgrounds
    bool mirrored = false;        // left and right changed
    bool nativeSize = false;      // the rectangle follows the sprite
    void SetNativeSize();
    void Draw(Painter& painter, const Paint& paint) override;
    void Arrange() override {
        if (nativeSize)
            SetNativeSize();
    }
    COMPONENT(Image, Graphic, IArranger)
    REFLECT(sprite, type, sliceScale, fillMethod, fillAmount, fillReversed, preserveAspect, cover, mirrored, nativeSize)
};

class Text : public Graphic, public IArranger {
public:
    std::string text;
    TextStyle style;                           // its colours are multiplied by the graphic's
    bool fitWidth = false, fitHeight = false;  // the rectangle follows the text
    void SetText(std::string value) {          // shows just these letters, whoever has typed them
        text = std::move(value);
        style.rich = false;
    }
    void SetMarked(std::string value) {  // with <color=…> and the like; names in it go through Unmarked
        text = std::move(value);
        style.rich = true;
    }
    const TextLayout& Layout();  // up to date
    void Draw(Painter& painter, const Paint& paint) override;
    void Arrange() override;
    COMPONENT(Text, Graphic, IArranger)
    REFLECT(text, style, fitWidth, fitHeight)
private:
    TextLayout layout;
};

// Takes the pointer without being seen: input areas, click blockers.
class TouchArea : public Graphic {
public:
    void Draw(Painter&, const Paint&) override {}
    COMPONENT(TouchArea, Graphic)
};

// Reacts to a finger by sinking in, and to a tap with onClick.
class Button : public Component,
               public IPointerDown,
               public IPointerUp,
               public IPointerClick,
               public IPointerExit,
               public IPointerEnter {
public:
    Event<> onClick;
    bool interactable = true;
    SpriteRef normalSprite, pressedSprite, disabledSprite;  // of the Image beside it; normal: the Image's own
    Link<SceneObject> content{this};                        // what lies on the face and sinks with it
    float pressedOffset = 10;
    float pressedScale = 0.96f;  // springs back a little over 1 when let go
    bool IsInteractable() const { return interactable && CanvasGroup::Interactable(object()); }
    void OnPointerDown(PointerEvent&) override;
    void OnPointerUp(PointerEvent&) override;
    void OnPointerClick(PointerEvent&) override;
    void OnPointerEnter(PointerEvent&) override;
    void OnPointerExit(PointerEvent&) override;
    COMPONENT(Button, Component, IPointerDown, IPointerUp, IPointerClick, IPointerEnter, IPointerExit)
    REFLECT(interactable, normalSprite, pressedSprite, disabledSprite, content, pressedOffset, pressedScale)
protected:
    void OnAwake() override;
    void OnDisable() override;
    void OnUpdate() override;
    void OnLateUpdate() override;

private:
    void Show(bool down);
    void ShowOwnScale();
    bool held = false, down = false, looksEnabled = true;
    float scale = 1, speed = 0, contentOffset = 0;
    Vec3 own{1}, pressed{1};  // scales of the object, without and with the finger
};

class Toggle : public Component, public IPointerClick {
public:
    Event<bool> onChanged;
    bool isOn = false, interactable = true;
    Link<SceneObject> onGraphic{this}, offGraphic{this};
    void SetOn(bool value, bool notify = true);
    void OnPointerClick(PointerEvent&) override;
    COMPONENT(Toggle, Component, IPointerClick)
    REFLECT(isOn, interactable, onGraphic, offGraphic)
protected:
    void OnAwake() override { SetOn(isOn, false); }
};

// Moves its content with the finger, with momentum and a soft stop at the ends.
class ScrollView : public Component, public IDrag, public IBeginDrag, public IEndDrag, public IScroll {
public:
    Link<SceneObject> content{this};
    bool horizontal = false, vertical = true;
    float elasticity = 0.1f, deceleration = 0.13f;  // seconds to spring back; speed left after one second
    Event<Vec2> onScrolled;
    Vec2 NormalizedPosition() const;  // (0, 0) bottom left, (1, 1) top right
    void SetNormalizedPosition(Vec2 position);
    void Stop();
    void OnBeginDrag(PointerEvent& event) override;
    void OnDrag(PointerEvent& event) override;
    void OnEndDrag(PointerEvent& event) override;
    void OnScroll(PointerEvent& event) override;
    COMPONENT(ScrollView, Component, IDrag, IBeginDrag, IEndDrag, IScroll)
    REFLECT(content, horizontal, vertical, elasticity, deceleration)
protected:
    void OnDisable() override;
    void OnLateUpdate() override;

private:
    Vec2 Range() const;   // how far the content reaches over the view
    Vec2 Offset() const;  // 0: left or bottom edges meet … Range: right or top edges meet
    void SetOffset(Vec2 offset);
    void Measure(float dt);
    static constexpr int nobody = -1;
    int finger = nobody;  // that drags it: the last one that began to
    Vec2 velocity{0}, dragOffset{0}, dragPlace{0};
    Vec2 way{0};  // of the finger, not yet in the velocity
    float wayTime = 0;
};

// One line of text that the player writes.
class InputField : public Component, public ITextInput, public IPointerClick {
public:
    Link<Text> label{this}, placeholder{this};
    Link<SceneObject> caret{this};
    std::string text;
    int maxLength = 0;  // in characters; 0: any
    Event<const std::string&> onChanged, onSubmit;
    Event<> onRefused;  // something that was typed: there is no room for it, or its font has no such letter
    void SetText(std::string value, bool notify = true);
    void Focus();
    bool Focused() const { return focused; }
    void OnText(const std::string& utf8) override;
    void OnKey(int key) override;
    void OnFocusLost() override;
    void OnPointerClick(PointerEvent&) override { Focus(); }
    COMPONENT(InputField, Component, ITextInput, IPointerClick)
    REFLECT(label, placeholder, caret, text, maxLength)
protected:
    void OnAwake() override { SetText(text, false); }
    void OnDisable() override;
    void OnUpdate() override;

private:
    bool focused = false;
};

enum class Axis : std::uint8_t { Horizontal, Vertical };
ENUM(Axis, Horizontal, Vertical)

// Children in a row or column, or in a grid of so many columns, around a point of its own rectangle.
class LayoutGroup : public Component, public IArranger {
public:
    Axis axis = Axis::Vertical;
    int columns = 0;  // above 0: a grid, all cells as large as the first child
    Vec2 spacing{0, 0};
    Vec4 padding{0, 0, 0, 0};  // left, bottom, right, top
    Vec2 align{0.5f, 0.5f};    // (0, 1): from the top left
    bool reversed = false;
    bool fitWidth = false, fitHeight = false;  // the own rectangle follows the children
    void Arrange() override;
    COMPONENT(LayoutGroup, Component, IArranger)
    REFLECT(axis, columns, spacing, padding, align, reversed, fitWidth, fitHeight)
};

void UiModule(World& world);  // input, and all components of this room

}
