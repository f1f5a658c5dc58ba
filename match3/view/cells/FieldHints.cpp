#include "match3/view/cells/FieldHints.h"
#include "engine/time/Routine.h"
#include "match3/view/cells/Decorations.h"
#include "match3/view/cells/FieldCells.h"
#include "match3/view/MatchLevel.h"

namespace Bramblewick::Match3::View {

// ---- The automatic hint ----

void FieldHints::CascadeFinished(const MatchLine& move, bool shouldOutline) {
    if (showingTutorial)
        return;
    HideHint();
    if (!move.IsEmpty())
        hintDelayRoutine = StartRoutine(Pulse(move, shouldOutline));
}

Engine::Routine FieldHints::Pulse(MatchLine move, bool outline) {
    auto& settings = cells->Assets().settings;
    for (;;) {
        if (settings.viewHintDelay > 0)
            co_await Engine::Seconds{settings.viewHintDelay};
        else
            co_await Engine::NextFrame{};
        if (std::exchange(outline, false))
            ShowHintOutline(move);
        hintedChipViews.clear();
        hintedCellViews.clear();
        Point from = move.SwapFromPosition(), to = move.SwapToPosition;
        if (!view->ChipAt(from))
            std::swap(from, to);  // it may name the free place first
        if (auto* chip = view->ChipAt(from); chip && from != to) {
            chip->Nudge(view->Local(to) - view->Local(from));
            hintedChipViews.push_back(chip);
        }
        for (Point p : move.Points) {
            if (auto* chip = view->ChipAt(p); chip && (p != from || from == to)) {
                chip->ShowHint();
                hintedChipViews.push_back(chip);
            }
            if (auto* cell = cells->CellAt(p); cell && cell->blocker) {
                cell->blocker->ShowHint();
                hintedCellViews.push_back(cell);
            }
        }
    }
}

void FieldHints::HideHint() {
    HideHintOutline();
    if (!hintDelayRoutine)
        return;
    StopRoutine(std::exchange(hintDelayRoutine, nullptr));
    for (auto& chip : std::exchange(hintedChipViews, {}))
        if (chip && chip->actor)
            chip->HideHint();
    for (auto& cell : std::exchange(hintedCellViews, {}))
        if (cell && cell->blocker)
            cell->blocker->HideHint();
}

// ---- A tutorial's ----

void FieldHints::ShowHintTutorial(const MatchLine& move) {
    showingTutorial = true;
    hintedChipViews.clear();
    for (Point p : move.Points) {
        auto* chip = view->ChipAt(p);
        if (!chip)
            continue;
        chip->ShowHintTutorial();
        hintedChipViews.push_back(chip);
    }
}
void FieldHints::HideHintTutorial() {
    HideHintOutline();
    for (auto& chip : std::exchange(hintedChipViews, {}))
        if (chip && chip->actor)
            chip->HideHint();
    showingTutorial = false;
}

// ---- The light that runs round the cells ----

std::vector<Vec2> HintOutline(const MatchLine& move) {
    auto points = move.Points;
    if (points.size() > 2) {  // as they will lie after the swap
        points.erase(points.begin());
        points.push_back(move.SwapToPosition);
    }
    std::sort(points.begin(), points.end());
    auto has = [&](Point p) { return std::find(points.begin(), points.end(), p) != points.end(); };

    std::vector<Point> corners;  // doubled, so that halves are whole
    for (Point p : points)
        for (Point d : {Point{-1, -1}, Point{-1, 1}, Point{1, -1}, Point{1, 1}}) {
            Point corner = p * 2 + d;
            if (std::find(corners.begin(), corners.end(), corner) == corners.end() && !has(p + d))
                corners.push_back(corner);
        }

    std::vector<Vec2> path;
    while (!corners.empty()) {
        Point at = path.empty() ? corners.front() : Point{int(path.back().x * 2), int(path.back().y * 2)};
        auto next = path.empty() ? corners.begin() : corners.end();
        for (Point step : {Point{0, -2}, Point{2, 0}, Point{0, 2}, Point{-2, 0}})
            if (next == corners.end())
                next = std::find(corners.begin(), corners.end(), at + step);
        if (next == corners.end())
            break;
        path.push_back({float(next->x) / 2, float(next->y) / 2});
        corners.erase(next);
    }
    return path;
}

void FieldHints::ShowHintOutline(const MatchLine& move) {
    auto& settings = cells->Assets().hintOutline;
    if (!settings.enabled || !settings.showFX || settings.fxCount < 1)
        return;
    std::vector<Vec3> path;
    for (auto& corner : HintOutline(move))
        path.push_back(view->Grid().FieldToLocal(corner.x, corner.y));
    if (path.empty())
        return;
    auto& constructor = view->Constructor();
    auto spacing = std::max<std::size_t>(path.size() / std::size_t(settings.fxCount), 1);
    for (int i = 0; i < settings.fxCount; ++i) {
        auto own = path;
        std::rotate(own.begin(), own.begin() + long(spacing * std::size_t(i) % path.size()), own.end());
        auto* fx = constructor.Take(settings.fxKey, *constructor.cellContainer)->GetComponent<HintOutlineFXBehaviour>();
        fx->object().SetLocalPosition(own.front());
        fx->Move(std::move(own), settings.fxSpeed);
        hintOutlineFX.push_back(fx);
    }
}
void FieldHints::HideHintOutline() {
    for (auto& fx : std::exchange(hintOutlineFX, {}))
        if (fx)
            view->Constructor().ObjectPool().Put(fx->object());
}

}
