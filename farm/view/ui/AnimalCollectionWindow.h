#pragma once
#include "engine/anim/Tween.h"
#include "farm/view/ui/AnimalCollectionSettings.h"
#include "farm/world/FarmHandlers.h"
#include "ui/WindowBehaviour.h"

namespace Bramblewick {
class ScreenSpaceInterfaceDialog;
class TextInitializer;
namespace Triggers {
class TriggerSystem;
}
namespace Wishes::Sequence {
class WishesSequence;
}
}

namespace Bramblewick::Farm::AnimalCollection {

// On the row to which the book turns, else on the first: lessons point at it.
class AnimalCollectionItemTutorialMark : public Engine::Component {
public:
    COMPONENT(AnimalCollectionItemTutorialMark, Engine::Component)
};

// One kind: its skill, its colours, and how many of them have grown up.
class AnimalCollectionWindowItem : public BaseBehaviour {
public:
    struct Entry {
        Engine::SpriteRef picture;
        bool owned;
    };
    Engine::Event<Engine::SceneObject&> MissingClicked;  // the picture of one that hasn't grown up here
    // What lessons light: places with room round the skill's words, and round the pictures with their bar.
    Engine::SceneObject& AbilityDescRoot() const { return *abilityDescRoot; }
    Engine::SceneObject& AnimalIconsRoot() const { return *animalIconsRoot; }

    void SetupAbility(const std::string& nameKey, const std::string& descriptionKey, const Engine::SpriteRef& picture);
    void SetupAnimals(const std::vector<Entry>& entries);
    void SetupProgress(int current, int max, std::optional<int> previous = {});  // previous: it fills from there
    static float GetProgress(int current, int max);

    COMPONENT(AnimalCollectionWindowItem, BaseBehaviour)
    REFLECT(abilityName, abilityDesc, abilityIcon, abilityDescRoot, animalIconsRoot, animalIcons, progressBar)
private:
    Engine::Link<TextInitializer> abilityName{this}, abilityDesc{this};
    Engine::Link<Engine::Image> abilityIcon{this}, progressBar{this};
    Engine::Link<Engine::SceneObject> abilityDescRoot{this}, animalIconsRoot{this};
    std::vector<Engine::Link<Engine::Button>> animalIcons;
    Engine::Tween filling;
};

// The book of grown animals. What is new in it is scrolled into view and counted up.
class AnimalCollectionWindow : public WindowBehaviour {
public:
    struct Data {
        using Types = std::vector<Info::AnimalType>;
        Types seenAnimals, AllAnimals;
        Data(Types unseen, const Types& seen) : seenAnimals(seen), AllAnimals(std::move(unseen)) {
            AllAnimals.insert(AllAnimals.end(), seen.begin(), seen.end());
        }
        int GetCurrentCount(Info::AnimalArchetype kind) const { return GetCount(kind, AllAnimals); }
        int GetPreviousCount(Info::AnimalArchetype kind) const { return GetCount(kind, seenAnimals); }
        static int GetCount(Info::AnimalArchetype kind, const Types& collection);
    };
    void Initialize(const std::any& data) override;
    void Showed() override;
    void Close(const Callback<>& onClose) override;
    std::any ExampleData() const override;
    COMPONENT(AnimalCollectionWindow, WindowBehaviour)
    REFLECT(itemTemplate, itemRoot, scroll, scrollBar, popup, popupLifeTime, missingKey, scrollBarFadeTime,
        scrollBarIdleTime)
protected:
    void OnAwake() override;

private:
    using Item = AnimalCollectionGdSettings::Item;
    std::vector<const Item*> Rows() const;
    void BuildRows();
    std::vector<AnimalCollectionWindowItem::Entry> Icons(const Item& row) const;
    void CountUp();
    void ShowScrollBar();

    struct Shown {
        AnimalCollectionWindowItem* view;
        int current, previous, max;
    };
    std::vector<Shown> currentItems;
    Engine::Link<Engine::SceneObject> itemTemplate{this}, itemRoot{this};
    Engine::Link<Engine::ScrollView> scroll{this};
    Engine::Link<Engine::Image> scrollBar{this};
    Engine::Link<ScreenSpaceInterfaceDialog> popup{this};
    std::string missingKey;  // what the popup says
    float popupLifeTime = 3, scrollBarFadeTime = 0.3f, scrollBarIdleTime = 0.2f;
    std::optional<Data> data;
    Engine::Tween barFade, scrolling;
    Reference<AnimalCollectionGdSettings> settings{this};
    Dependency<GeneralFarmInfo> generalInfo{this, "MyFarm"};
    Dependency<Triggers::TriggerSystem> triggerSystem{this};
    Dependency<Wishes::Sequence::WishesSequence> wishesSequence{this};
};

}
