#pragma once
#include "engine/anim/Tween.h"
#include "engine/ui/Widgets.h"
#include "framework/core/Callback.h"
#include <optional>

namespace Bramblewick {

// One of several ready-made contents of a bubble, below its goalBubbles.
struct Bubble {
    virtual bool IsSuitable() = 0;  // it may be chosen now
    virtual void PrepareToShow() = 0;
    virtual Engine::SceneObject& BubbleObject() = 0;  // switched on to show it

protected:
    ~Bubble() = default;
};

// Filled by an animal's wish with what it wants.
struct WishRewardDialog {
    virtual void Init(const std::string& resourceSprite, int resourceCount) = 0;

protected:
    ~WishRewardDialog() = default;
};

// Whom a wish bubble belongs to.
struct BubbleOwner {
    virtual Engine::SceneObject& BubbleAnchor() = 0;
    virtual void InitRewardDialog(WishRewardDialog& dialog) = 0;  // of its present wish

protected:
    ~BubbleOwner() = default;
};

enum class BubbleMode { TextOnly, Goals, Wish, CustomIcon };

// What a builder gathers.
struct BubbleRequest {
    BubbleMode mode = BubbleMode::TextOnly;
    std::string text;
    Engine::Ptr<Engine::SceneObject> ownerTransform, ownerRectTransform;
    BubbleOwner* animalOwner = nullptr;
    float lifeTime = 5, lift = 3;
    bool keepOnScreen = false, reshowIfHidden = true, hideOnMove = false;
    Engine::Vec3 offset{0};
    std::vector<Engine::SceneObject*> icons;
    Callback<> onShow, onHide;
};

// A small balloon that points at something: fades in, follows its anchor, keeps itself inside the canvas, and
// goes after its lifetime. Bubble.h has the three that templates use:
//     bubble->CreateBuilder().SetText(text).SetLifetime(3).SetOwnerTransform(&button).Show();
class ScreenSpaceAbstractDialog : public Engine::Component, public WishRewardDialog {
public:
    using Mode = BubbleMode;

    // Configures the next showing; good until then.
    class Builder {
    public:
        Builder& SetMode(Mode value);                                // TextOnly
        Builder& SetText(std::string value);                         // in the player's language
        Builder& SetOwnerTransform(Engine::SceneObject* value);      // what it points at: in the world or on a canvas
        Builder& SetOwnerRectTransform(Engine::SceneObject* value);  // what an interface bubble stays inside of
        Builder& SetOwner(BubbleOwner* value);    // whose wish it shows; an animal's bubble points at it
        Builder& SetLifetime(float seconds);      // 5
        Builder& SetKeepOnScreen(bool value);     // no end of life
        Builder& SetReshowIfHidden(bool value);   // true: comes back when its anchor returns to the screen
        Builder& SetHideOnMove(bool value);       // goes as soon as its anchor moves on the screen
        Builder& SetLift(float worldUnits);       // 3: an animal's bubble above its feet
        Builder& SetOffset(Engine::Vec3 pixels);  // of an animal's bubble on the screen
        Builder& SetIcons(std::vector<Engine::SceneObject*> icons);  // for CustomIcon; they move into the bubble
        Builder& SetOnShow(Callback<> call);
        Builder& SetOnHide(Callback<> call);  // once it has faded out
        void Show();

    private:
        friend class ScreenSpaceAbstractDialog;
        explicit Builder(ScreenSpaceAbstractDialog& d) : dialog(d) {}
        template <class T, class V> Builder& Set(T member, V&& value);
        ScreenSpaceAbstractDialog& dialog;
    };
    // Replaces what was asked before. A bubble that is shown keeps its content and only moves to the new
    // anchor.
    Builder CreateBuilder();

    void Hide();
    bool IsShowed() const { return isShowed; }
    const BubbleOwner* OwnerAt(Engine::Vec2 screen) const;  // whose bubble lies there; it lets pointers through
    void ChangeVisible(bool visible);                       // for a while, without changing anything else: photographs
    void Init(const std::string& resourceSprite, int resourceCount) override;

    COMPONENT(ScreenSpaceAbstractDialog, Engine::Component, WishRewardDialog)
    REFLECT(isDynamicPosition, maxClampValue, textOnlyPopup, textOnlyText, goalBubbles, bubbleTail, invertBubbleTail,
        isInvertBubbleTail, wishOnlyPopup, wishOnlyImage, wishResourceText, rootObjCanvasGroup, iconLeftOf3,
        iconCentralOf3, iconRightOf3, iconLeftOf2, iconRightOf2, iconCentralOf1, hugsText)
protected:
    void OnAwake() override;
    void OnUpdate() override;
    void OnLateUpdate() override;

    std::optional<BubbleRequest> request;  // none: hidden for good
    virtual void Show();
    virtual std::optional<Engine::Vec2> ScreenPos() const = 0;  // of the anchor, in pixels; none: it stays
    virtual Engine::SceneObject& CanvasTransform() const = 0;   // what it stays inside of
    // How far from over its anchor it stands, in canvas units; none: it never steps aside.
    virtual std::optional<Engine::Vec2> Aside(Engine::Vec2 /*anchor*/) { return {}; }
    virtual void SetCustomRewards();

private:
    void ShowContent();
    void HideContent();
    void HugText();
    void PlayState(const char* state);
    void TemporaryHide();
    void Reshow();
    void Fade(float alpha, float seconds);
    void SetBubbleTail(bool overAnchor);

    using ObjectLink = Engine::Link<Engine::SceneObject>;
    bool isDynamicPosition = true;  // off: never moves by itself
    float maxClampValue = 20;       // how far the canvas's edge may push it from its anchor, in canvas units
    bool hugsText = false;          // as small as its words allow; the template has its largest size
    std::optional<Engine::Vec2> largest;
    ObjectLink textOnlyPopup{this}, goalBubbles{this}, wishOnlyPopup{this};
    Engine::Link<Engine::Text> textOnlyText{this}, wishResourceText{this};
    Engine::Link<Engine::Image> bubbleTail{this}, invertBubbleTail{this}, wishOnlyImage{this};
    bool isInvertBubbleTail = false;
    Engine::Link<Engine::CanvasGroup> rootObjCanvasGroup{this};
    ObjectLink iconLeftOf3{this}, iconCentralOf3{this}, iconRightOf3{this}, iconLeftOf2{this}, iconRightOf2{this},
        iconCentralOf1{this};

    Engine::Self<Engine::CanvasGroup> canvasGroup{this};
    std::vector<Bubble*> bubbles;
    Engine::Tween fade;
    std::optional<Engine::Vec2> previousScreenPos;
    bool isShowed = false, isOffScreen = false;  // faded out for a while
    // Of the present showing, whatever is asked for the next one:
    float ttl = 0;
    bool keepOnScreen = false, hideOnMove = false;
    Callback<> onHide;
};

}
