#pragma once
#include "match3/view/cells/CellParts.h"

namespace Bramblewick::Match3::View {

// A position of the field with what lies in it; on a road a lily pad that carries it along.
class CellView : public BaseBehaviour, public PooledObject {
public:
    Link<SceneObject> container{this};  // what lies in it hangs here
    Point Position;
    static SpriteRef Floor(Point p) { return (p.x + p.y) % 2 ? "board/cell_dark" : "board/cell_light"; }
    // Each nullptr when there is none. They come from the pool and go back to it.
    CrashTileComponent* crashTile = nullptr;
    BlockerComponent* blocker = nullptr;
    ContainerComponent* barrel = nullptr;

    void Init(const Cell& cell, Point position, FieldView& field, const CellSettings& settings);
    void InitBlocker(const Blocker& blocker);  // in place of the one that was there
    void OnDestroyCrashTile();
    void OnDestroyBlocker();
    void Deinitialize();  // gives everything back

    // ---- of a lily pad ----
    void MoveBy(Vec3 displacement, float seconds);
    void MoveTornEdge(Vec3 displacement, float seconds);  // unseen, between these two:
    void FallChip() { SetTrigger("Fall Chip"); }
    void TeleportStart() { SetTrigger("Move Torn Hide"); }
    void TeleportStop() { SetTrigger("Move Torn Appear"); }

    void OnGetFromObjectPool() override {}
    void OnPutIntoObjectPool() override;
    COMPONENT(CellView, BaseBehaviour, PooledObject)
    REFLECT(container)
protected:
    void OnAwake() override { background = object().GetComponentInChildren<Animator>(); }

private:
    void SetTrigger(const char* name) {
        if (background)
            background->SetTrigger(name);
    }
    template <class T> T* Take(const std::string* source);
    template <class T> void Return(T*& part);
    Animator* background = nullptr;
    FieldView* view = nullptr;
    const CellSettings* settings = nullptr;
};

}
