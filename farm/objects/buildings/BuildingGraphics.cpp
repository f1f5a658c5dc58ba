#include "farm/objects/buildings/BuildingGraphics.h"
#include "engine/input/Collider.h"
#include "engine/render/Particles.h"
#include "farm/figures/Figure.h"
#include "farm/objects/buildings/BuildingHammerView.h"

namespace Bramblewick::Farm::MapObjects::Buildings {

namespace {
constexpr Engine::NameHash tapState = "Tap", evolutionInState = "EvolutionIn", evolutionOutState = "EvolutionOut";
constexpr float outlineTime = 0.5f;
constexpr const char *outlineWidthParam = "_OutlineWidth", *outlineColorParam = "_OutlineColor";
}

void BuildingGraphics::OnAwake() {
    for (auto& rect : gridMask.lockedRects)
        for (int x = 0; x < rect.size.x; ++x)
            for (int y = 0; y < rect.size.y; ++y)
                gridMask.lockedPoints.push_back(rect.position + Point{x, y});
    gridMask.lockedRects.clear();
}

// Back in the pool nobody waits for it any more.
void BuildingGraphics::OnDisable() {
    clickFinished = evolutionInFinished = evolutionOutFinished = {};
    BaseBehaviour::OnDisable();
}

void BuildingGraphics::Activate(float newZoomFactor) {
    BuildUp();
    ClickReactionActive = canBeClicked = true;
    zoomFactor = newZoomFactor;
    // Touched where it is seen: the air around it belongs to who stands behind.
    auto* touched = GetComponent<Engine::BoxCollider>();
    if (auto* figure = GetComponent<Figure>(); figure && touched) {
        touched->center = figure->LocalBounds().Center();
        touched->size = figure->LocalBounds().Size();
    }
}

// ---- its animations ----
void BuildingGraphics::Play(Engine::NameHash state, Callback<>& waiting, Callback<> onComplete) {
    Animator()->Play(state, 0, 0.0f);
    canBeClicked = false;
    waiting = std::move(onComplete);
}

void BuildingGraphics::PlayClickReaction(Callback<> onComplete, Callback<> onStart) {
    if (!Animator() || !ClickReactionActive || !canBeClicked || !Animator()->HasState(tapState))
        return;
    Play(tapState, clickFinished, std::move(onComplete));
    onStart();
}

void BuildingGraphics::PlayEvolutionInAnimation(Callback<> onComplete, Callback<> onStart) {
    if (!Animator())
        return onComplete();
    Play(evolutionInState, evolutionInFinished, std::move(onComplete));
    ShowTapFx(object());
    onStart();
}

void BuildingGraphics::PlayEvolutionOutAnimation(Callback<> onComplete) {
    HideUnlockFx();
    if (!Animator())
        return onComplete();
    Play(evolutionOutState, evolutionOutFinished, std::move(onComplete));
    ShowTapFx(object());
}

void BuildingGraphics::OnStateExited(int nameHash) {
    for (auto [state, waiting] : {std::pair(tapState, &clickFinished),
             std::pair(evolutionInState, &evolutionInFinished), std::pair(evolutionOutState, &evolutionOutFinished)})
        if (nameHash == state) {
            canBeClicked = true;
            waiting->Take()();
            return;
        }
}

void BuildingGraphics::PlayHammerAnimation(Callback<> onComplete) {
    auto* source = hammerTemplate.empty() || !hammerPoint ? nullptr : world().scenes.FindTemplate(hammerTemplate);
    auto* hammer = source ? Instantiate<BuildingHammerView>(source, hammerPoint.get()) : nullptr;
    if (!hammer)
        return onComplete();
    hammer->object().SetParent(nullptr, true);  // the model is exchanged below it
    hammer->Show(std::move(onComplete));
}

// ---- effects ----
void BuildingGraphics::ShowTapFx(Engine::SceneObject& at) {
    if (tapFx.empty())
        return;
    // Its first particles come at once: it must begin in its place.
    if (auto* fx = InstantiateSceneObject(world().scenes.FindTemplate(tapFx), &at))
        fx->SetParent(nullptr, true);
}

void BuildingGraphics::ShowFx(Engine::SceneObject* fx) {
    if (!fx)
        return;
    fx->SetActive(true);
    for (auto* particles : fx->GetComponentsInChildren<Engine::ParticleSystem>())
        particles->Play(false);
}

void BuildingGraphics::HideFx(Engine::SceneObject* fx) {
    if (fx)
        fx->SetActive(false);
}

void BuildingGraphics::SetScarecrowActive(bool active) {
    if (scarecrow)
        scarecrow->SetActive(active);
}

void BuildingGraphics::SetBillboardActive(bool active) {
    if (!billboard || billboard->ActiveSelf() == active)
        return;
    if (billboard->ActiveInHierarchy())
        ShowTapFx(*billboard);
    billboard->SetActive(active);
    if (active) {
        Engine::Tween::KillAll(*billboard, true);
        const auto size = billboard->localScale();
        billboard->SetLocalScale(size * 0.2f);
        Engine::Tween::ScaleTo(*billboard, size, 0.5f).Eased(Engine::Ease::OutBack);
    }
}

// ---- the line around it while the camera is with it ----
void BuildingGraphics::ActivateZoomOutline() { FadeOutline(true); }
void BuildingGraphics::DeactivateZoomOutline() { FadeOutline(false); }

void BuildingGraphics::FadeOutline(bool shown) {
    for (auto& tween : outlines)
        tween.Kill();
    outlines.clear();
    for (auto& info : outlineInfo) {
        auto* renderer = info.renderer.get();
        if (!renderer)
            continue;
        auto draw = [renderer](float width) {
            renderer->Tweak([width](auto& block) {
                block.SetFloat(outlineWidthParam, width);
                block.SetColor(outlineColorParam, Engine::Color());
            });
        };
        outlines.push_back(shown ? Engine::Tween::Value(renderer, 0, info.outlineWidth, outlineTime, draw)
                                 : Engine::Tween::Value(renderer, info.outlineWidth, 0, outlineTime, draw));
    }
}

Engine::Vec3 BuildingGraphics::PlaceOf(std::initializer_list<const ObjectLink*> choices) const {
    for (auto* link : choices)
        if (*link)
            return (*link)->WorldPosition();
    return object().WorldPosition();
}

}
