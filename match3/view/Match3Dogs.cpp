#include "match3/view/Match3Dogs.h"
#include "engine/anim/Animator.h"
#include "engine/render/Camera.h"
#include "engine/render/Renderer.h"
#include "engine/render/Screen.h"
#include "framework/core/Core.h"
#include "match3/model/Field.h"
#include "match3/model/GameState.h"
#include "match3/view/FieldGrid.h"
#include "sound/AudioManager.h"

namespace Bramblewick::Match3::View {

// The field, which fits itself to the window at the same event, listens since it woke: it comes first.
void Match3DogsBehaviour::OnStart() {
    Screen::Of(world()).onResized.Add(this, [this] {
        if (!field)
            return;
        PlaceBoth();
        SetState(currentState);  // also of one that had no room before
    });
}

void Match3DogsBehaviour::PlaceBoth() {
    Place(*bigDog, -1);
    Place(*smallDog, 1);
}

void Match3DogsBehaviour::Begin(
    const Match3::Field& levelField, const GameState& gameState, const FieldGrid& fieldGrid, int level, int fewMoves) {
    dangerMoves = fewMoves;
    state = &gameState;
    field = &levelField;
    grid = &fieldGrid;
    firstLevel = level == 1;
    freeLevel = 0;
    waiting = false;
    auto pair = std::size_t(std::max(level, 1) - 1) * 2;
    Dress(*bigDog, friends[pair % friends.size()]);
    Dress(*smallDog, friends[(pair + 1) % friends.size()]);
    PlaceBoth();
    firstLevelRoots->SetActive(firstLevel);
    SetState(firstLevel ? settings->FreeState : StateFromMoves());
}

void Match3DogsBehaviour::Dress(SceneObject& dog, const std::string& name) {
    constexpr float tallest = 1.2f, widest = 1.25f;
    auto& picture = *dog.FindChild("Body/Picture");
    auto* renderer = picture.GetComponent<SpriteRenderer>();
    renderer->sprite = "scene/" + name;
    auto& blink = *dog.FindChild("Body/Blink");
    blink.GetComponent<SpriteRenderer>()->sprite = "scene/" + name + "_blink";
    auto size = renderer->Size();
    float scale = size.y > 0 ? std::min({0.58f, tallest / size.y, widest / size.x}) : 0.5f;
    picture.SetLocalScale(Vec3(scale));
    blink.SetLocalScale(Vec3(scale));
}

// On the ledge near its edge of the window on which it can be largest; beside a narrow board on the meadow.
void Match3DogsBehaviour::Place(SceneObject& dog, float side) {
    constexpr float height = 1.25f, width = 1.2f, rim = 0.16f, overhang = 0.2f,
                    hudBottom = 0.222f;  // the last: share of the window
    auto* camera = Camera::Main(world());
    if (!camera)
        return;
    auto corner = grid->WorldToLocal(camera->ViewportToWorld({1, 1 - hudBottom, 0}));
    const int columns = field->SizeY();
    const float boardEdge = float(columns) * FieldGrid::CELL_SIZE / 2, beside = corner.x - boardEdge;
    float best = 0, x = 0, ground = 0, highest = -1e9f;
    auto consider = [&](float outerEdge, float room, float floor) {
        float scale = std::min({1.0f, (corner.y - floor) / height, room / width});
        if (scale <= best)
            return;
        best = scale;
        x = std::min(outerEdge - width / 2 * scale - std::min(0.5f, room - width * scale) * 0.5f, boardEdge + 1);
        ground = floor;
    };
    consider(corner.x, beside - 0.2f, 0.4f);
    int ledge = 0;                           // where the ledge begins, behind lower ones
    for (int n = 0; n < columns / 2; ++n) {  // the ledge of the outermost n + 1 columns
        int column = side < 0 ? n : columns - 1 - n;
        for (int row = 0; row < field->SizeX(); ++row)
            if (field->HasCell({row, column})) {
                if (float top = grid->FieldToLocal({row, column}).y; top > highest) {
                    highest = top;
                    ledge = n;
                }
                break;
            }
        float outerEdge = std::min(corner.x, boardEdge - float(ledge) * FieldGrid::CELL_SIZE + overhang);
        consider(outerEdge, outerEdge - boardEdge + float(n + 1) * FieldGrid::CELL_SIZE - rim,
            highest + FieldGrid::CELL_SIZE / 2 + rim);
    }
    dog.SetActive(best > 0.5f);
    dog.SetLocalPosition({x * side, ground, 0});
    dog.SetLocalScale({best, best, 1});
}

void Match3DogsBehaviour::OnScreenClicked(Point cell) {
    if (!grid)
        return;
    for (auto* dog : {bigDog.get(), smallDog.get()})
        if (dog->ActiveSelf() &&
            glm::length(grid->FieldToLocal(cell) - dog->localPosition() - Vec3(0, 0.5f, 0)) < 0.65f)
            return OnTap();
}

// ---- What they feel ----

void Match3DogsBehaviour::Fire(const char* trigger) {
    for (auto* a : object().GetComponentsInChildren<Animator>())
        if (a->IsActiveAndEnabled())
            a->SetTrigger(trigger);
}
void Match3DogsBehaviour::SetState(int value) {
    previousState = std::exchange(currentState, value);
    for (auto* a : object().GetComponentsInChildren<Animator>())
        if (a->IsActiveAndEnabled())
            a->SetInt("State", value);
    Fire("StateChanged");
}
int Match3DogsBehaviour::StateFromMoves() const {
    auto& goals = state->AllGoals;
    bool behind = std::any_of(
        goals.begin(), goals.end(), [&](auto& g) { return g.Progress() <= settings->GoalProgressFearThreshold; });
    return behind && state->Moves() <= dangerMoves ? settings->FearState : settings->DefaultState;
}

void Match3DogsBehaviour::OnTap() {
    if (!firstLevel)
        Fire("Tap");
}
void Match3DogsBehaviour::Happy() {
    if (!firstLevel)
        Fire("Happy");
}
void Match3DogsBehaviour::OnSwap() {
    if (firstLevel || !state)
        return;
    TryToSetState(StateFromMoves());
    Fire("Swap");
}
void Match3DogsBehaviour::OnContinue() {
    if (!firstLevel)
        Fire("Support");
}
void Match3DogsBehaviour::OnActiveBoosterSelected() { TryToSetState(settings->BoosterState); }
void Match3DogsBehaviour::OnActiveBoosterCancelled() { TryToSetState(previousState); }
void Match3DogsBehaviour::OnActiveBoosterUsed() { Fire("Support"); }
void Match3DogsBehaviour::OnWin() {
    Fire("Win");
    TryToSetState(settings->FinalCascadeState);
}

void Match3DogsBehaviour::SetFree() {
    waiting = false;
    ++freeLevel;
    if (!CouldSetFree() && state)
        TryToSetState(StateFromMoves());
    for (auto* a : object().GetComponentsInChildren<Animator>())
        a->SetInt("Selector", freeLevel);
    Fire("FreeUpdate");
    if (audio)
        audio->PlaySound("roots_free");
}

}
