#include "match3/view/cells/CellView.h"
#include "engine/anim/Tween.h"
#include "match3/view/FieldView.h"

namespace Bramblewick::Match3::View {

template <class T> T* CellView::Take(const std::string* source) {
    return source && !source->empty() ? view->Constructor().Take(*source, *container)->GetComponent<T>() : nullptr;
}
template <class T> void CellView::Return(T*& part) {
    if (auto* gone = std::exchange(part, nullptr))
        view->Constructor().ObjectPool().Put(gone->object());
}

void CellView::Init(const Cell& cell, Point position, FieldView& field, const CellSettings& looks) {
    view = &field;
    settings = &looks;
    Position = position;
    if (cell.HasTile() && (crashTile = Take<CrashTileComponent>(settings->GetCrashTile(cell.CrashTile))))
        crashTile->Init(cell.CrashTile, field.Field().HasRoad(position) ? SpriteRef{} : Floor(position));
    if (cell.HasBlocker())
        InitBlocker(cell.Blocker);
    if (cell.HasContainer() && (barrel = Take<ContainerComponent>(settings->GetContainer(cell.Container))))
        barrel->Init(cell.Container, field);
}

void CellView::InitBlocker(const Blocker& model) {
    OnDestroyBlocker();
    if ((blocker = Take<BlockerComponent>(settings->GetBlocker(model))))
        blocker->Init(model, view->Field().Chips[Position].Base(), *view);
}

void CellView::OnDestroyCrashTile() { Return(crashTile); }
void CellView::OnDestroyBlocker() { Return(blocker); }
void CellView::Deinitialize() {
    Return(crashTile);
    Return(blocker);
    Return(barrel);
}

void CellView::MoveBy(Vec3 displacement, float seconds) {
    if (background) {
        background->SetInt("Direction", (displacement.x != 0 ? 1 : 0) + (displacement.y != 0 ? 2 : 0));
        background->SetTrigger("Move");
    }
    Tween::MoveBy(object(), displacement, seconds).Eased(Ease::InOutSine).OnComplete(this, [this] {
        if (background)
            background->SetInt("Direction", 0);
    });
}

void CellView::MoveTornEdge(Vec3 displacement, float seconds) {
    Tween::MoveBy(object(), displacement, seconds).Eased(Ease::Linear);
}

void CellView::OnPutIntoObjectPool() {
    Tween::KillAll(object());
    if (background)
        background->Rebind();
}

}
