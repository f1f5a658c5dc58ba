#include "match3/view/FieldConstructor.h"
#include "engine/render/Screen.h"
#include "engine/scene/SceneManager.h"
#include "framework/core/Check.h"
#include "match3/model/Field.h"
#include "match3/view/Background.h"
#include "match3/view/ChipParts.h"
#include "match3/view/ChipView.h"
#include "match3/view/Effect.h"

namespace Bramblewick::Match3::View {

void FieldConstructor::OnAwake() {
    Screen::Of(world()).onResized.Add(this, [this] { Fit(); });
}

// ---- Its place on the screen ----

Vec3 FieldConstructor::CalculateScaleByFieldSize(Point size) const {
    auto& usual = defaultFieldScale;
    auto fit = [](float scale, int count, int reference) {
        return count > reference ? scale / float(count) * float(reference) : scale;
    };
    return Vec3(std::min(
        fit(usual.fieldScale.x, size.x, usual.fieldSize.x), fit(usual.fieldScale.y, size.y, usual.fieldSize.y)));
}

float FieldConstructor::ScaleContentByScreenSize() const {
    auto screen = Screen::Of(world()).Size();
    auto usual = defaultFieldScale.screenSize;
    return std::clamp((screen.x / std::max(screen.y, 1.0f)) / (usual.x / usual.y), 0.0f, 1.0f);
}

void FieldConstructor::ScaleContentByFieldSize(const Field& field) {
    fieldSize = field.Size();
    Fit();
}

void FieldConstructor::Fit() {
    containerRoot->SetLocalScale(CalculateScaleByFieldSize(fieldSize) * ScaleContentByScreenSize());
}

// ---- Objects ----

SceneObject* FieldConstructor::Take(std::string_view key, SceneObject& root) {
    if (pool->IsRegistered(key))
        return pool->Get(key, &root);
    auto* source = world().scenes.FindTemplate(key);  // what the scene's list lacks is a template's path
    Check::NotNull(source, "There is no template {0}", key);
    return pool->Get(key, *source, &root);
}

SceneObject* FieldConstructor::InstantiateObjectTo(std::string_view key, Vec3 position, SceneObject& root) {
    auto* object = Take(key, root);
    object->SetLocalPosition(position);
    instances.push_back(object);
    return object;
}

void FieldConstructor::InstantiateBackground() {
    auto* background = Take("background", *backgroundContainer);
    instances.push_back(background);
    background->GetComponent<BackgroundBehaviour>()->Initialize();
}
ChipView* FieldConstructor::InstantiateChip(std::string_view key, Point point) {
    return InstantiateObjectTo<ChipView>(key, point, *chipContainer);
}

void FieldConstructor::DestroySceneObject(SceneObject& object) {
    if (auto at = std::find(instances.begin(), instances.end(), &object); at != instances.end()) {
        *at = instances.back();
        instances.pop_back();
    }
    pool->Put(object);
}

void FieldConstructor::DestroyChip(ChipView& chip) {
    chip.Deinitialize();
    DestroySceneObject(chip.object());
}

void FieldConstructor::PutAllInstancesIntoObjectPool() {
    playing.clear();
    for (auto& object : std::exchange(instances, {})) {
        if (!object)
            continue;
        if (auto* chip = object->GetComponent<ChipView>())
            chip->Deinitialize();
        pool->Put(*object);
    }
}

// ---- Effects ----

SceneObject* FieldConstructor::PlayEffect(
    std::string_view key, Vec3 position, Color color, float angle, float scale, SceneObject* root) {
    if (key.empty())
        return nullptr;
    auto* object = InstantiateObjectTo(key, position, root ? *root : *effectContainer);
    if (angle)
        object->SetLocalAngles({0, 0, angle});
    if (scale != 1)
        object->SetLocalScale(object->localScale() * scale);
    auto* effect = object->GetComponent<Effect>();
    Check::NotNull(effect, "{0} has no component Effect", key);
    effect->Play(color);
    playing.push_back(effect);
    return object;
}

void FieldConstructor::OnLateUpdate() {
    for (std::size_t i = 0; i < playing.size();) {
        auto effect = playing[i];
        if (effect && effect->object().ActiveSelf() && !effect->IsOver()) {
            ++i;
            continue;
        }
        playing[i] = playing.back();
        playing.pop_back();
        if (effect && effect->object().ActiveSelf())
            DestroySceneObject(effect->object());
    }
}

}
