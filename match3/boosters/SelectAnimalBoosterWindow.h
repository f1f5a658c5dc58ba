#pragma once
#include "match3/boosters/SelectAnimalBoosterItem.h"
#include "ui/SellingWindow.h"

namespace Bramblewick::Match3 {

class DiamondsPanel;

// Which animal helps in the level that is about to start. Resting ones can be woken for diamonds.
class SelectAnimalBoosterWindow : public SellingWindow {
public:
    struct Data {
        std::vector<AnimalBoosterData> BoosterList;
        Callback<BoosterType> SelectAnimalBooster;                     // None: no animal
        Callback<AnimalArchetype, Callback<>> TryResetAnimalCooldown;  // answers once it is paid and awake
        BoosterType SelectedAnimalBooster = BoosterType::None;
    };
    void Initialize(const std::any& data) override;
    void Show() override;
    void Showed() override;
    void UpdateMe() override;
    std::any ExampleData() const override;
    SelectAnimalBoosterItem* GetItem(AnimalArchetype kind) const;  // nullptr when it isn't listed
    COMPONENT(SelectAnimalBoosterWindow, SellingWindow)
    REFLECT(element, content, coinsPanel)
private:
    void OnTap(const AnimalBoosterData& booster, AnimalItemState state);
    void Select(BoosterType type);
    void ShowPayment();

    std::string element;  // the template of a card
    Engine::Link<Engine::SceneObject> content{this};
    Engine::Link<DiamondsPanel> coinsPanel{this};
    Data info;
    std::vector<std::pair<AnimalArchetype, Engine::Ptr<SelectAnimalBoosterItem>>> elements;
    bool asked = false;                   // for a payment, since the window came into view
    std::optional<AnimalArchetype> paid;  // and not shown yet

    Engine::Dependency<AnimalBoosterSettings> settings{this};
};

}
