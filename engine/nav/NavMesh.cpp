#include "engine/nav/NavMesh.h"
#include <algorithm>
#include <cmath>
#include <cstring>
#include <recastnavigation/DetourNavMeshBuilder.h>
#include <recastnavigation/Recast.h>

namespace Engine {

template <auto Free> struct Freed {
    template <class T> void operator()(T* p) const { Free(p); }
};

// Recast marks convex shapes only; buildings and lakes have any.
template <class F> static void Mark(rcCompactHeightfield& field, const std::vector<Vec2>& outline, F&& mark) {
    if (outline.size() < 3)
        return;
    const auto [low, high] = BoundsOf(outline);
    auto cell = [&](float at, float start, int limit) {
        return std::clamp(int((at - start) / field.cs), 0, limit - 1);
    };
    for (int z = cell(low.y, field.bmin[2], field.height); z <= cell(high.y, field.bmin[2], field.height); ++z)
        for (int x = cell(low.x, field.bmin[0], field.width); x <= cell(high.x, field.bmin[0], field.width); ++x) {
            Vec2 middle{field.bmin[0] + (float(x) + 0.5f) * field.cs, field.bmin[2] + (float(z) + 0.5f) * field.cs};
            if (!Contains(outline, middle))
                continue;
            auto& spans = field.cells[x + z * field.width];
            for (unsigned i = spans.index; i < spans.index + spans.count; ++i)
                mark(field.areas[i]);
        }
}

NavMeshPtr BuildNavMesh(const NavDescription& from) {
    if (from.ground.size() < 3)
        return nullptr;
    const auto [low, high] = BoundsOf(from.ground);
    float bmin[3] = {low.x, from.height - 1, low.y}, bmax[3] = {high.x, from.height + 3, high.y};
    float cs = std::max(from.cellSize, std::max(high.x - low.x, high.y - low.y) / 2000), ch = 0.2f;
    int width, depth;
    rcCalcGridSize(bmin, bmax, cs, &width, &depth);
    if (width <= 0 || depth <= 0)
        return nullptr;

    rcContext context(false);
    std::unique_ptr<rcHeightfield, Freed<rcFreeHeightField>> solid(rcAllocHeightfield());
    if (!rcCreateHeightfield(&context, *solid, width, depth, bmin, bmax, cs, ch))
        return nullptr;
    float corners[12] = {
        low.x, from.height, low.y, low.x, from.height, high.y, high.x, from.height, high.y, high.x, from.height, low.y};
    int triangles[6] = {0, 1, 2, 0, 2, 3};
    unsigned char walkable[2] = {1, 1};
    rcRasterizeTriangles(&context, corners, 4, triangles, walkable, 2, *solid, 1);

    std::unique_ptr<rcCompactHeightfield, Freed<rcFreeCompactHeightfield>> field(rcAllocCompactHeightfield());
    if (!rcBuildCompactHeightfield(&context, 5, 2, *solid, *field))
        return nullptr;
    // An area's number is its tag + 1, since 0 means that nobody can walk there.
    std::vector<unsigned char> outside(std::size_t(field->spanCount), 0);
    std::swap_ranges(outside.begin(), outside.end(), field->areas);
    Mark(*field, from.ground, [&](unsigned char& area) { area = 1; });
    for (auto& a : from.areas)
        if (a.blocks)
            Mark(*field, a.outline, [](unsigned char& area) { area = 0; });
    rcErodeWalkableArea(&context, std::max(0, int(std::ceil(from.clearance / cs - 0.01f))), *field);
    for (auto& a : from.areas)
        if (!a.blocks)
            Mark(*field, a.outline, [&](unsigned char& area) {
                if (area)
                    area = static_cast<unsigned char>(std::clamp(a.tag, 0, 15) + 1);
            });

    std::unique_ptr<rcContourSet, Freed<rcFreeContourSet>> contours(rcAllocContourSet());
    std::unique_ptr<rcPolyMesh, Freed<rcFreePolyMesh>> mesh(rcAllocPolyMesh());
    if (!rcBuildDistanceField(&context, *field) || !rcBuildRegions(&context, *field, 0, 8, 20) ||
        !rcBuildContours(&context, *field, 1.3f, int(12 / cs), *contours) ||
        !rcBuildPolyMesh(&context, *contours, DT_VERTS_PER_POLYGON, *mesh))
        return nullptr;
    if (!mesh->npolys)
        return nullptr;
    for (int i = 0; i < mesh->npolys; ++i) {
        mesh->areas[i] = static_cast<unsigned char>(mesh->areas[i] - 1);
        mesh->flags[i] = static_cast<unsigned short>(1 << mesh->areas[i]);
    }

    dtNavMeshCreateParams p;
    std::memset(&p, 0, sizeof p);
    p.verts = mesh->verts;
    p.vertCount = mesh->nverts;
    p.polys = mesh->polys;
    p.polyAreas = mesh->areas;
    p.polyFlags = mesh->flags;
    p.polyCount = mesh->npolys;
    p.nvp = mesh->nvp;
    p.walkableHeight = 1;
    p.walkableRadius = from.clearance;
    p.walkableClimb = 0.4f;
    rcVcopy(p.bmin, mesh->bmin);
    rcVcopy(p.bmax, mesh->bmax);
    p.cs = cs;
    p.ch = ch;
    p.buildBvTree = true;
    unsigned char* data = nullptr;
    int size = 0;
    if (!dtCreateNavMeshData(&p, &data, &size))
        return nullptr;
    std::shared_ptr<dtNavMesh> made(dtAllocNavMesh(), dtFreeNavMesh);
    if (dtStatusFailed(made->init(data, size, DT_TILE_FREE_DATA))) {
        dtFree(data);
        return nullptr;
    }
    return made;
}

}
