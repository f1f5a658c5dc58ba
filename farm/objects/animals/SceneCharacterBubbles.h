#pragma once
#include "engine/ui/Widgets.h"
#include "framework/core/BaseBehaviour.h"
#include "ui/ScreenSpaceDialog.h"

// What a character of a scene says: a text, an icon, or one of several ready-made bubbles. Developers call it.
namespace Bramblewick::Farm::UI {

enum class IconType : std::int32_t { None = 1, Chip = 2, CrashTile = 4 };
FLAGS(IconType, None, Chip, CrashTile)

class IconBehaviour : public BaseBehaviour {
public:
    IconType type = IconType::None;
    const Engine::SpriteRef& Sprite() const { return image->sprite; }
    void SetSprite(Engine::SpriteRef sprite) { image->sprite = std::move(sprite); }
    COMPONENT(IconBehaviour, BaseBehaviour)
    REFLECT(type)
private:
    Engine::Self<Engine::Image> image{this};
};

class BubbleBehaviour : public BaseBehaviour, public Bubble {
public:
    bool IsSuitable() override;
    void PrepareToShow() override { Initialize(); }
    Engine::SceneObject& BubbleObject() override { return object(); }
    COMPONENT(BubbleBehaviour, BaseBehaviour, Bubble)
protected:
    void OnAwake() override { Initialize(); }

private:
    void Initialize();  // throws CheckingException when it has no icon
    bool initialized = false;
    std::vector<IconBehaviour*> icons;
};

class SceneCharacterBubble {
public:
    virtual Engine::SceneObject& BubbleObject() = 0;
    virtual void ShowSimpleText(const std::string& text) = 0;
    virtual void ShowSimpleIcon(const Engine::SpriteRef& icon) = 0;
    virtual void ShowRandomGoalsBasedMessage() = 0;

protected:
    ~SceneCharacterBubble() = default;
};

class SceneCharacterBubbleBehaviour : public BaseBehaviour, public SceneCharacterBubble {
public:
    Engine::SceneObject& BubbleObject() override { return object(); }
    void ShowSimpleText(const std::string& text) override;
    void ShowSimpleIcon(const Engine::SpriteRef& icon) override;
    void ShowRandomGoalsBasedMessage() override;  // throws when there is none
    void ShowGoalsBasedBubble(Bubble& bubble);
    void HideAll();
    COMPONENT(SceneCharacterBubbleBehaviour, BaseBehaviour, SceneCharacterBubble)
    REFLECT(simpleText, simpleIcon, goalBubbleBackground, goalBubbles)
protected:
    void OnAwake() override;
    void OnDestroy() override;

private:
    // The icon's picture is on its child "Icon"; the goal bubbles' parent.
    Engine::Link<Engine::SceneObject> simpleText{this}, simpleIcon{this}, goalBubbleBackground{this}, goalBubbles{this};
    std::vector<Bubble*> bubbles;
};

}
