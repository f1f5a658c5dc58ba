#pragma once
#include "framework/core/BaseBehaviour.h"
#include "framework/core/Reference.h"
#include "framework/core/SceneObjectPool.h"
#include "match3/view/FieldGrid.h"

namespace Bramblewick::Match3 {
class Field;
}

namespace Bramblewick::Match3::View {

class ChipView;
class Effect;

// Takes what stands on the field from the pool, places it, and returns it all when the level ends. It also makes the
// field fit the screen.
class FieldConstructor : public BaseBehaviour {
public:
    struct ScaleOption {
        // A field of this size is drawn at this scale on a screen of this shape. Larger fields and narrower screens
        // make it smaller.
        Point fieldSize{9, 9};
        Vec3 fieldScale{1, 1, 1};
        Vec2 screenSize{1080, 1920};
        REFLECT(fieldSize, fieldScale, screenSize)
    };
    ScaleOption defaultFieldScale;

    // The layers, as the scene names them. Their renderers' orders decide what lies on top, see Orders.h.
    Link<SceneObject> containerRoot{this}, cellContainer{this}, hiddenObjectsContainer{this}, roadContainer{this},
        portalContainer{this}, chipContainer{this}, effectContainer{this}, backgroundContainer{this};

    void SetFieldGrid(const FieldGrid* value) { grid = value; }
    SceneObject& Container() { return *containerRoot; }
    void ScaleContentByFieldSize(const Field& field);  // and again whenever the window changes
    Vec3 CalculateScaleByFieldSize(Point size) const;
    float ScaleContentByScreenSize() const;

    // Keys are those of the scene's pool list, else paths of templates: "match3/fx/Dismiss".
    SceneObject* Take(std::string_view key, SceneObject& root);  // for parts of a view, which returns them itself
    // From the pool, under the root, at a cell's middle or at a place below the root. Back with the field at the
    // latest.
    SceneObject* InstantiateObjectTo(std::string_view key, Vec3 position, SceneObject& root);
    SceneObject* InstantiateObjectTo(std::string_view key, Point point, SceneObject& root) {
        return InstantiateObjectTo(key, grid->FieldToLocal(point), root);
    }
    template <class T, class At> T* InstantiateObjectTo(std::string_view key, At at, SceneObject& root) {
        return InstantiateObjectTo(key, at, root)->template GetComponent<T>();
    }
    template <class T, class At> T* SpawnObjectWithCells(std::string_view key, At at) {
        return InstantiateObjectTo<T>(key, at, *cellContainer);
    }
    void InstantiateBackground();
    ChipView* InstantiateChip(std::string_view key, Point point);
    void DestroySceneObject(SceneObject& object);  // to the pool
    void DestroyChip(ChipView& chip);

    // Plays an effect once, at a place below the field's root, and puts it back when it is over: Effect.h. It takes the
    // colour. An empty key plays nothing. Without a root it lies on the field, among the other effects.
    SceneObject* PlayEffect(std::string_view key, Vec3 position, Color color = {}, float angle = 0, float scale = 1,
        SceneObject* root = nullptr);

    void PutAllInstancesIntoObjectPool();
    SceneObjectPool& ObjectPool() { return *pool; }
    int InstanceCount() const { return int(instances.size()); }

    COMPONENT(FieldConstructor, BaseBehaviour)
    REFLECT(defaultFieldScale, containerRoot, cellContainer, hiddenObjectsContainer, roadContainer, portalContainer,
        chipContainer, effectContainer, backgroundContainer)
protected:
    void OnAwake() override;
    void OnLateUpdate() override;

private:
    void Fit();
    Dependency<SceneObjectPool> pool{this};
    const FieldGrid* grid = nullptr;
    Point fieldSize{9, 9};
    std::vector<Ptr<SceneObject>> instances;  // all that is out of the pool
    std::vector<Ptr<Effect>> playing;
};

}
