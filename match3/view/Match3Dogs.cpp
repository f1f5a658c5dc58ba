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
        ShowState();  // also by one that had no room before
    });
}

void Match3DogsBehaviour::PlaceBoth() {
    // Both get the room of the larger one, so that an even board has two friends or none.
    Vec2 size(0);
    for (auto* dog : {bigDog.get(), smallDog.get()}) {
        auto& picture = *dog->FindChild("Body/Picture");
        size = glm::max(size, picture.GetComponent<SpriteRenderer>()->Size() * picture.localScale().x);
    }
    Place(*bigDog, -1, size);
    Place(*smallDog, 1, size);
    if (!bigDog->ActiveSelf() || !smallDog->ActiveSelf())
        return;
    auto both = glm::min(bigDog->localScale(), smallDog->localScale());  // friends of one size
    bigDog->SetLocalScale(both);
    smallDog->SetLocalScale(both);
}

void Match3DogsBehaviour::Begin(
    const Match3::Field& levelField, const GameState& gameState, const FieldGrid& fieldGrid, const Occasion& level) {
    occasion = level;
    state = &gameState;
    field = &levelField;
    grid = &fieldGrid;
    freeLevel = 0;
    waiting = false;
    auto pair = std::size_t(std::max(level.number, 1) - 1) * 2;
    Dress(*bigDog, friends[pair % friends.size()]);
    Dress(*smallDog, friends[(pair + 1) % friends.size()]);
    PlaceBoth();
    firstLevelRoots->SetActive(level.isFirst);
    SetState(level.isFirst ? settings->FreeState : StateFromMoves());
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

// Where it can be largest: on a ledge of the board near its edge of the window, beside a narrow board, or on the meadow
// below a board that narrows downwards.
void Match3DogsBehaviour::Place(SceneObject& dog, float side, Vec2 size) {
    constexpr float rim = 0.16f;         // the board's, beyond its cells
    constexpr float hudBottom = 0.222f;  // share of the window
    constexpr float windowGap = 0.08f;   // never cut off, not even while it hops
    constexpr float smallest = 0.5f;     // below that nobody would look at it
    auto* camera = Camera::Main(world());
    if (!camera)
        return;
    const auto corner = grid->WorldToLocal(camera->ViewportToWorld({1, 1 - hudBottom, 0}));
    const int columns = field->SizeY();
    const float cell = FieldGrid::CELL_SIZE, boardEdge = float(columns) * cell / 2, window = corner.x - windowGap;
    auto* picture = dog.FindChild("Body/Picture");
    auto& renderer = *picture->GetComponent<SpriteRenderer>();
    // It stands on its feet, which needn't be in the middle of its picture.
    const float middle = renderer.LocalBounds().Center().x * picture->localScale().x * (renderer.flipX ? -1.0f : 1.0f);

    float best = smallest, x = 0, ground = 0;
    bool found = false;
    auto consider = [&](float inner, float outer, float floor, float ceiling) {
        float scale = std::min({1.0f, (ceiling - floor) / size.y, (outer - inner) / size.x});
        if (scale <= best)
            return;
        best = scale;
        x = (inner + outer) / 2;
        ground = floor;
        found = true;
    };
    consider(boardEdge + rim, window, 0.4f, corner.y);
    constexpr float overhang = 0.25f;  // a tail's length beyond the ledge
    float top = -1e9f, bottom = 1e9f, ledge = window;
    for (int n = 0; n < columns / 2; ++n) {  // above and below the outermost n + 1 columns
        const int column = side < 0 ? n : columns - 1 - n;
        const float inner = boardEdge - float(n + 1) * cell + rim;
        for (int row = 0; row < field->SizeX(); ++row) {
            if (!field->HasCell({row, column}))
                continue;
            const float y = grid->FieldToLocal({row, column}).y;
            bottom = std::min(bottom, y - cell / 2 - rim);
            if (y + cell / 2 + rim > top + 0.01f) {  // higher than all that lies outside of it
                top = y + cell / 2 + rim;
                ledge = std::min(window, boardEdge - float(n) * cell + overhang);
            }
        }
        for (auto& spot : field->DropSpots)
            if (spot.visible && spot.position.y == column)
                bottom = -1e9f;  // something hangs there
        consider(inner, ledge, top, corner.y);
        if (!occasion.hasLake)
            consider(inner, window, -float(field->SizeX()) * cell / 2 - rim, bottom);
    }
    dog.SetActive(found);
    dog.SetLocalPosition({x * side - middle * best, ground, 0});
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
    ShowState();
}
void Match3DogsBehaviour::ShowState() {
    for (auto* a : object().GetComponentsInChildren<Animator>())
        if (a->IsActiveAndEnabled())
            a->SetInt("State", currentState);
    Fire("StateChanged");
}
int Match3DogsBehaviour::StateFromMoves() const {
    auto& goals = state->AllGoals;
    bool behind = std::any_of(
        goals.begin(), goals.end(), [&](auto& g) { return g.Progress() <= settings->GoalProgressFearThreshold; });
    return behind && state->Moves() <= occasion.dangerMoves ? settings->FearState : settings->DefaultState;
}

void Match3DogsBehaviour::OnTap() {
    if (!occasion.isFirst)
        Fire("Tap");
}
void Match3DogsBehaviour::Happy() {
    if (!occasion.isFirst)
        Fire("Happy");
}
void Match3DogsBehaviour::OnSwap() {
    if (occasion.isFirst || !state)
        return;
    TryToSetState(StateFromMoves());
    Fire("Swap");
}
void Match3DogsBehaviour::OnContinue() {
    if (!occasion.isFirst)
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
