/*
 * Shows a newly bought animal close up, lets the player name it, has it rejoice and sends it
 * running off. Perform takes these steps in order; Name and Rejoice each clear the shared
 * actionComplete, start something whose callback sets it, and wait for that. The figure on the map
 * is a passing view of the farm's own animal: the name goes to the farm's controller, while the
 * view is destroyed at the end.
 */
#include "events/adventure/map/ShowBoughtAnimal.h"
#include "events/adventure/map/AnimalRenamePanel.h"
#include "events/adventure/ui/AdventureHud.h"
#include "farm/figures/Figure.h"
#include "farm/objects/animals/AnimalAnimator.h"
#include "farm/objects/animals/AnimalView.h"
#include "farm/view/CloseUpBackdrop.h"
#include "farm/world/AnimalSettings.h"
#include "farm/world/BuildingSettings.h"
#include "farm/world/FarmHandlers.h"
#include "farm/world/terrain/CameraController.h"
#include "farm/world/terrain/TerrainGrid.h"
#include "framework/core/SceneObjectPool.h"
#include "text/Strings.h"
#include "ui/Bubble.h"

namespace Bramblewick::Events {

using namespace Engine;
using Farm::MapObjects::Animals::AnimalView;

static constexpr float heightOfYoung = 0.65f;  // of a grown one's
// While it gets its name, as at home: the panel covers the lower half.
static constexpr Vec3 namingOffset{0, 0.11f, -0.3f}, namingAngle{10, 0, 0};  // the first for a camera one unit away

ShowBoughtAnimal::ShowBoughtAnimal(Farm::Info::AnimalType bought, SceneObject& place)
    : type(bought), spawnPoint(&place) {
    Priority = Farm::ShowOrder::CloserLook;
}

Routine ShowBoughtAnimal::Perform() {
    controller = Newest();
    Ptr<AnimalView> animal = controller ? CreateAnimal() : nullptr;
    // Without an animal of this type, a template, a spawn point or a view, the show ends here,
    // before the canvas is hidden or the camera locked.
    if (!animal)
        co_return;
    // Read before Name locks the camera onto the animal, so that the end of the show can bring the
    // player back to the same spot.
    const Vec3 home = camera->PointCameraLooksAt();
    if (canvas)
        canvas->Hide(0.3f);
    backdrop->Begin();
    animal->SetIsZoomed(true);
    co_await Name(*animal);
    backdrop->Celebrate();
    co_await Rejoice(*animal);

    backdrop->End();
    camera->UnlockCamera({});
    // Five units ahead in the direction the animal faces, whatever way the spawn point is turned.
    const Vec3 away = animal->Position() + animal->object().WorldRotation() * Vec3(0, 0, 5);
    animal->RunTo(away, {});
    terrainGrid->ClearAnimalLockPositions();
    co_await Seconds{0.75f};
    if (canvas)
        canvas->Show(0.3f);
    camera->CenterCamera(home, {}, true, 1);
    co_await Seconds{1};
    // Asked again because the view may have gone during the waits since it was last used.
    if (animal)
        animal->object().Destroy();
}

// The farm may have several of the kind; the newest is the last.
Farm::AnimalController* ShowBoughtAnimal::Newest() const {
    Farm::AnimalController* newest = nullptr;
    // No break here: each match replaces the one before, so the last of the type wins, and null is
    // left when there is none.
    for (auto* animal : farm->AllAnimals())
        if (animal->Info().Type == type)
            newest = animal;
    return newest;
}

AnimalView* ShowBoughtAnimal::CreateAnimal() {
    const bool isDog = Farm::Info::GetArchetype(type) == Farm::Info::AnimalArchetype::Dog;
    const auto* source = templates->GetAnimalTemplate(isDog ? "Dog" : "Animal");
    if (!source || !spawnPoint)
        return nullptr;
    auto* animal = objectPool->Get<AnimalView>("<" + Engine::ToText(type) + ">", *source, spawnPoint.get());
    if (!animal)
        return nullptr;
    // Uses controller, which Perform must have set before it calls this.
    animal->Init(controller->Info(), nullptr);
    animal->Activate(*controller);
    animal->Lock();
    animal->ChangeIndicatorVisible(false);
    for (auto* body : animal->object().GetComponentsInChildren<Farm::Figure>(true))
        body->order = 1;  // in front of signs and trees
    for (auto* shadow : animal->object().GetComponentsInChildren<Farm::FigureShadow>(true))
        shadow->color = Color::Parse("#3557AE90");  // on snow
    return animal;
}

Routine ShowBoughtAnimal::Name(AnimalView& animal) {
    actionComplete = false;
    auto rename = [this] {
        renamePanel->Show();
        // The first callback only passes the name on to the farm's animal; the second one ends the
        // wait below.
        renamePanel->StartRenaming(controller->Info(),
            {this, [this](const std::string& name) { controller->SetName(name); }},
            {this, [this] { actionComplete = true; }});
    };
    // The offset is meant for a distance of one and grows with the zoom: a zoom of 10 makes it 1.1
    // up and 3 back.
    const float distance = animalSettings->GetLookCamera(type, animal.Info().Level).Zoom;
    camera->LockCamera(animal, {this, rename}, namingOffset * distance, namingAngle);
    co_await Until{[this] { return actionComplete; }};
    renamePanel->Hide();
    camera->LockCamera(animal, {});  // there is room for its words
}

Routine ShowBoughtAnimal::Rejoice(AnimalView& animal) {
    actionComplete = false;
    // Added before the happiness starts, so that its end can't be missed. The |= keeps the flag
    // once it is set, even if another state finishes afterwards.
    animal.AnimalAnimator()->AnimationFinished.Add(this, [this](Farm::Animals::AnimalAnimatorState state) {
        actionComplete |= state == Farm::Animals::AnimalAnimatorState::Happy;
    });
    animal.StartHappiness();
    // May be null for a type without settings; the bubble is then lifted by 3 * 0.65 = 1.95.
    const auto* settings = animalSettings->GetAnimalTypeData(type);
    bubble->CreateBuilder()
        .SetText(Strings::Of(world()).Get("snow_adventure_on_buy"))
        .SetOwner(&animal)
        .SetKeepOnScreen(true)
        .SetLift((settings ? settings->Lift : 3) * heightOfYoung)
        .Show();
    co_await Until{[this] { return actionComplete; }};
    co_await Seconds{1.5f};  // to read it
    bubble->Hide();
}

}
