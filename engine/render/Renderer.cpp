#include "engine/render/Renderer.h"
#include "engine/assets/Assets.h"
#include "engine/render/Camera.h"
#include "engine/render/Particles.h"
#include "engine/render/Screen.h"

namespace Engine {

void Renderer::OnEnable() { Screen::Of(world()).Add(this); }
void Renderer::OnDisable() { Screen::Of(world()).Remove(this); }

void Renderer::SetProperties(PropertyBlock block) {
    properties = std::move(block);
    known = {};
    if (properties.IsEmpty())
        return;
    known.hasColor = properties.Has("_Color");
    known.color = properties.GetColor("_Color");
    known.hasTint = properties.Has("_TintColor");
    known.tint = properties.GetColor("_TintColor");
    constexpr float shine = 0.55f;  // of a highlight: the thing's own colours stay to be seen
    known.bright = std::clamp(
        std::max(properties.GetFloat("_Bright"), shine * properties.GetFloat("_HighlightFactor")), 0.0f, 1.0f);
    known.fill = properties.GetFloat("_Fill", 1);
    known.saturation = properties.GetFloat("_Saturation", 1);
    known.outlineWidth = properties.GetFloat("_OutlineWidth");
    known.outlineColor = properties.GetColor("_OutlineColor");
    known.texture = properties.GetTexture("_MainTex");
}

Paint Renderer::MakePaint(Color color, BlendMode blend, bool tinted) const {
    Paint paint;
    paint.color = tinted && known.hasTint ? known.tint : known.hasColor ? known.color : color;
    paint.blend = blend;
    paint.bright = known.bright;
    paint.saturation = known.saturation;
    paint.material = material.get();
    return paint;
}

const Sprite* Renderer::MainTexture(const SpriteRef& own) const {
    return known.texture ? known.texture.get() : own.Get(world()).get();
}

Bounds Renderer::WorldBounds() const {
    auto local = LocalBounds();
    Bounds all{Vec3(1e30f), Vec3(-1e30f)};
    for (int i = 0; i < 8; ++i) {
        Vec3 p = object().ToWorld(
            {i & 1 ? local.max.x : local.min.x, i & 2 ? local.max.y : local.min.y, i & 4 ? local.max.z : local.min.z});
        all.min = glm::min(all.min, p);
        all.max = glm::max(all.max, p);
    }
    return all;
}

// The farthest corner of the bounds, however the object is turned.
static float ReachOf(const SceneObject& object, const Bounds& local) {
    auto& m = object.WorldMatrix();
    float scale = std::max({glm::length(Vec3(m[0])), glm::length(Vec3(m[1])), glm::length(Vec3(m[2]))});
    return glm::length(glm::max(glm::abs(local.min), glm::abs(local.max))) * scale;
}

// An upright figure that faces the camera: the object's place and scale, the camera's axes.
static Mat4 TurnedToView(const Mat4& world, const Painter& painter) {
    Vec3 right = painter.ViewRight(), up = painter.ViewUp();
    return Mat4(Vec4(right * glm::length(Vec3(world[0])), 0), Vec4(up * glm::length(Vec3(world[1])), 0),
        Vec4(glm::cross(right, up), 0), world[3]);
}

// ---- sprites ----------------------------------------------------------------------------------------
Vec2 SpriteRenderer::Size() const {
    if (size.x > 0 && size.y > 0)
        return size;
    auto* s = MainTexture(sprite);
    return s ? s->Size() / s->pixelsPerUnit : Vec2(0);
}

Bounds SpriteRenderer::LocalBounds() const {
    auto* s = MainTexture(sprite);
    if (!s)
        return {};
    Vec2 all = Size(), from = -s->pivot * all;
    return {{from, 0}, {from + all, 0}};
}

float SpriteRenderer::Reach() const {
    auto local = LocalBounds();
    float outline = std::max(known.outlineWidth, material ? material->outlineWidth : 0);
    return ReachOf(object(), {local.min - outline, local.max + outline});
}

void SpriteRenderer::Draw(Painter& painter) {
    auto* s = MainTexture(sprite);
    if (!s)
        return;
    if (billboard)
        painter.SetTransform(TurnedToView(object().WorldMatrix(), painter));
    Vec2 all = Size();
    Rect rect{-s->pivot.x * all.x, -s->pivot.y * all.y, all.x, all.y};
    if (flipX)
        rect = {-rect.x, rect.y, -rect.width, rect.height};
    if (flipY)
        rect = {rect.x, -rect.y, rect.width, -rect.height};
    Paint paint = MakePaint(color, blend);
    if (paint.color.a <= 0 && !material)  // with one it may be a mask
        return;

    float outline = known.outlineWidth > 0 ? known.outlineWidth : material ? material->outlineWidth : 0;
    if (outline > 0) {  // the silhouette, moved to eight sides
        Paint behind = paint;
        behind.bright = 1;
        behind.brightColor = known.outlineWidth > 0 ? known.outlineColor : material->outlineColor;
        behind.color = Color{1, 1, 1, paint.color.a * behind.brightColor.a};
        for (int i = 0; i < 8; ++i) {
            float a = float(i) * 0.785398f;
            painter.Image(
                *s, {rect.x + std::cos(a) * outline, rect.y + std::sin(a) * outline, rect.width, rect.height}, behind);
        }
    }
    if (known.fill < 1)
        return painter.Filled(*s, rect, FillMethod::Vertical, known.fill, false, paint);
    if (material && material->scroll != Vec2(0)) {  // around its own edges: up to four parts
        Vec2 moved = glm::fract(material->scroll * float(painter.Time()));
        for (int ix = 0; ix < 2; ++ix)
            for (int iy = 0; iy < 2; ++iy) {
                float x0 = ix ? moved.x : 0, x1 = ix ? 1 : moved.x, y0 = iy ? moved.y : 0, y1 = iy ? 1 : moved.y;
                if (x1 <= x0 || y1 <= y0)
                    continue;
                Rect place{rect.x + x0 * rect.width, rect.y + y0 * rect.height, (x1 - x0) * rect.width,
                    (y1 - y0) * rect.height};
                painter.Part(*s, place, {ix ? 0 : 1 - moved.x, iy ? 0 : 1 - moved.y, x1 - x0, y1 - y0}, paint);
            }
        return;
    }
    switch (mode) {
    case DrawMode::Simple: return painter.Image(*s, rect, paint);
    case DrawMode::Sliced: return painter.Sliced(*s, rect, 1 / s->pixelsPerUnit, paint);
    case DrawMode::Tiled: return painter.Tiled(*s, rect, 1 / s->pixelsPerUnit, paint);
    case DrawMode::Filled: return painter.Filled(*s, rect, fillMethod, fill, fillReversed, paint);
    }
}

// ---- meshes -----------------------------------------------------------------------------------------
void Mesh::Finish() {
    bounds = vertices.empty() ? Bounds{} : Bounds{Vec3(1e30f), Vec3(-1e30f)};
    opaque = true;
    for (auto& v : vertices) {
        bounds.min = glm::min(bounds.min, v.position);
        bounds.max = glm::max(bounds.max, v.position);
        opaque = opaque && v.color.a >= 1;
    }
}
Bounds MeshRenderer::LocalBounds() const { return mesh ? mesh->bounds : Bounds{}; }
float MeshRenderer::Reach() const { return ReachOf(object(), LocalBounds()); }
void MeshRenderer::Draw(Painter& painter) {
    if (!mesh)
        return;
    auto* s = MainTexture(sprite);
    auto paint = MakePaint(color, BlendMode::Normal);
    painter.Mesh(s, mesh->vertices.data(), mesh->vertices.size(), mesh->triangles.data(), mesh->triangles.size(), paint,
        mesh->opaque && paint.color.a >= 1 && (!s || s->texture->opaque));
}

// ---- text -------------------------------------------------------------------------------------------
Bounds TextRenderer::LocalBounds() const {
    if (auto* assets = world().FindService<Assets>())
        layout.Arrange(*assets, text, style, {-box.x / 2, -box.y / 2, box.x, box.y});
    auto r = layout.Bounds();
    return {{r.x, r.y, 0}, {r.x + r.width, r.y + r.height, 0}};
}
void TextRenderer::Draw(Painter& painter) {
    LocalBounds();
    if (billboard)
        painter.SetTransform(TurnedToView(object().WorldMatrix(), painter));
    painter.Text(layout, MakePaint(color, BlendMode::Normal));
}

void RenderModule(World& world) {
    Screen::Of(world);
    world.components.Add<Camera>();
    world.components.Add<SpriteRenderer>();
    world.components.Add<MeshRenderer>();
    world.components.Add<TextRenderer>();
    world.components.Add<ParticleSystem>();
    world.components.Add<TrailRenderer>();
}

}
